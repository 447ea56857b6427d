/** Counted in code points: an emoji is one character to the person who types it. */
export const CUSTOM_INSTRUCTIONS_MAX = 20_000

/** The form in which instructions are stored and compared. */
export function normalizeCustomInstructions(text: string): string {
  return withPlainLineEnds(text).trim()
}

export function countCustomInstructionChars(text: string): number {
  let count = 0
  for (const _character of withPlainLineEnds(text)) count += 1
  return count
}

export function customInstructionsWithinLimit(text: string): boolean {
  return countCustomInstructionChars(normalizeCustomInstructions(text)) <= CUSTOM_INSTRUCTIONS_MAX
}

function withPlainLineEnds(text: string): string {
  return text.replace(/\r\n?/g, '\n')
}
