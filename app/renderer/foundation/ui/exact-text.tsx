import { findHiddenCharacters, type HiddenKind } from '../format/hidden-characters'
import { useTexts } from '../texts/use-texts'
import { cn } from './cn'
import { TONE_BADGE_CLASSES } from './tone'

/**
 * Shows a text that the user is asked to approve, so that it can't be disguised: hidden characters are visible by their
 * codes, and direction characters don't change the order of the text.
 */
export function ExactText({ text }: { text: string }) {
  return (
    <span dir="ltr" className="wrap-anywhere whitespace-pre-wrap [unicode-bidi:isolate-override]">
      {findHiddenCharacters(text).map((part, index) =>
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text have no other identity
        part.hidden ? <HiddenCharacter key={index} character={part.text} kind={part.hidden} /> : part.text,
      )}
    </span>
  )
}

function HiddenCharacter({ character, kind }: { character: string; kind: HiddenKind }) {
  const { t } = useTexts('common')
  const code = `U+${character.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0')}`
  const name = `${t(`hiddenCharacter.${kind}`)} ${code}`
  return (
    <span
      role="img"
      aria-label={name}
      title={name}
      className={cn('mx-px rounded-sm border px-0.5 font-mono text-[0.85em]', TONE_BADGE_CLASSES.danger)}
    >
      {code}
    </span>
  )
}
