export const DEFAULT_BRAND_COLOR = '#2457b8'
export const DARK_INK = '#0f172a'
const LIGHT_INK = '#ffffff'

/** Whether the value is a colour in the format `#rrggbb`, the only one accepted from a channel's settings. */
export function isBrandColor(value: unknown): value is string {
  return typeof value === 'string' && /^#[\da-f]{6}$/i.test(value)
}

/** Returns the colour for text and icons on a brand colour: dark or white, depending on its luminance. */
export function contrastInk(color: string): string {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const share = Number.parseInt(color.slice(at, at + 2), 16) / 255
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue > 0.45 ? DARK_INK : LIGHT_INK
}
