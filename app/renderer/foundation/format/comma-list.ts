/** "new, , sale" is "new" and "sale". */
export function splitCommaList(text: string): string[] {
  return text
    .split(',')
    .map((piece) => piece.trim())
    .filter((piece) => piece !== '')
}

export function joinCommaList(pieces: readonly string[] | null | undefined): string {
  return (pieces ?? []).join(', ')
}
