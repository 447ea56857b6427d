/** Names are found without their accents, whatever stands between their words. */
export function fold(text: string): string {
  const letters = text.normalize('NFD').replace(/[\p{M}\p{Cf}]/gu, '')
  return letters.replace(/đ/gi, 'd').replace(/\s+/g, ' ').toLowerCase().trim()
}
