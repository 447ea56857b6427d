/**
 * Splits a text at its commas: "new, , sale, new" returns "new" and "sale". An entry of `known` that contains a comma
 * itself isn't split.
 */
export function splitCommaList(text: string, known: readonly string[] = []): string[] {
  const pieces = piecesOf(text)
  const withCommas = known.filter((entry) => entry.includes(',')).map((entry) => ({ entry, parts: piecesOf(entry) }))
  const entries = new Set<string>()
  while (pieces.length > 0) {
    const whole = withCommas.find(
      ({ parts }) => parts.length > 0 && parts.every((part, index) => part === pieces[index]),
    )
    const taken = pieces.splice(0, whole?.parts.length ?? 1)
    entries.add(whole?.entry ?? taken.join())
  }
  return [...entries]
}

function piecesOf(text: string): string[] {
  return text
    .split(',')
    .map((piece) => piece.trim())
    .filter((piece) => piece !== '')
}

export function joinCommaList(pieces: readonly string[] | null | undefined): string {
  return (pieces ?? []).join(', ')
}
