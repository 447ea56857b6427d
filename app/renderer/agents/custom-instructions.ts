/** In code points, so that an emoji counts as one character. */
export const CUSTOM_INSTRUCTIONS_MAX = 20_000

/** Normalizes line breaks and trims the text, as it is stored and compared. */
export function normalizeCustomInstructions(text: string): string {
  return normalizeLineBreaks(text).trim()
}

export function countCustomInstructionChars(text: string): number {
  let count = 0
  for (const _character of normalizeLineBreaks(text)) count += 1
  return count
}

export function customInstructionsWithinLimit(text: string): boolean {
  return countCustomInstructionChars(normalizeCustomInstructions(text)) <= CUSTOM_INSTRUCTIONS_MAX
}

function normalizeLineBreaks(text: string): string {
  return text.replace(/\r\n?/g, '\n')
}
