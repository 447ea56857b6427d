// Symbols such as ❤ are shown as text by default. They only count if the text contains no other emoji.
const PICTURE = /\p{Emoji_Presentation}(?:\u200D\p{Emoji_Presentation})*/u
const SYMBOL = /\p{Extended_Pictographic}(?:\uFE0F?\u200D\p{Extended_Pictographic})*/u

/** The first emoji of a text, with the characters joined to it. Empty if there is none. */
export function pickFirstEmoji(text: string): string {
  return (PICTURE.exec(text) ?? SYMBOL.exec(text))?.[0] ?? ''
}
