import type { FootnoteReference } from 'mdast'
import { type MouseEvent, use } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ReferencesContext } from '../parser/references'

/** The superscript number in the text, which scrolls to its footnote. */
export function FootnoteCall({ call }: { call: FootnoteReference }) {
  const { t } = useTexts('common')
  const { footnotes } = use(ReferencesContext)
  const index = footnotes.findIndex(({ definition }) => definition.identifier === call.identifier)
  const order = footnotes[index]?.calls.indexOf(call) ?? 0
  const number = index + 1
  return (
    <sup>
      <button
        type="button"
        className="md-footnote-call"
        data-footnote-call={`${number}-${order}`}
        aria-label={t('markdown.footnote', { number })}
        onClick={(event) => jump(event, `[data-footnote="${number}"]`)}
      >
        {number}
      </button>
    </sup>
  )
}

/** Scrolls to an element of the same text. Other messages have footnotes with the same numbers. */
export function jump(event: MouseEvent, selector: string) {
  const target = event.currentTarget.closest('.markdown')?.querySelector<HTMLElement>(selector)
  target?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  target?.focus({ preventScroll: true })
}
