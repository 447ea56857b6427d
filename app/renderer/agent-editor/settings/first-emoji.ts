// Some emoji, such as ❤, are drawn as text unless something asks for the picture; they count only where no other does.
const PICTURE = /\p{Emoji_Presentation}(?:\u200D\p{Emoji_Presentation})*/u
const SYMBOL = /\p{Extended_Pictographic}(?:\uFE0F?\u200D\p{Extended_Pictographic})*/u

/** The first emoji of a text, with what is joined to it; empty without one. */
export function pickFirstEmoji(text: string): string {
  return (PICTURE.exec(text) ?? SYMBOL.exec(text))?.[0] ?? ''
}
