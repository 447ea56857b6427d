/** Normalizes a text for searching, so that case, accents and repeated spaces don't matter. */
export function fold(text: string): string {
  const letters = text.normalize('NFD').replace(/[\p{M}\p{Cf}]/gu, '')
  return letters.replace(/đ/gi, 'd').replace(/\s+/g, ' ').toLowerCase().trim()
}
