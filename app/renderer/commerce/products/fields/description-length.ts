export const MAX_PRODUCT_DESCRIPTION_LENGTH = 5000

/**
 * The number of characters after Unicode normalization, without surrounding whitespace. The server measures it in the
 * same way.
 */
export function measureDescriptionLength(text: string | null | undefined): number {
  const characters = [...(text ?? '').normalize('NFKC')]
  const isVisible = (character: string) => !/\p{White_Space}/u.test(character)
  const first = characters.findIndex(isVisible)
  return first < 0 ? 0 : characters.findLastIndex(isVisible) - first + 1
}

export const isDescriptionTooLong = (text: string) => measureDescriptionLength(text) > MAX_PRODUCT_DESCRIPTION_LENGTH
