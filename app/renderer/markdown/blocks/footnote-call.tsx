import type { FootnoteReference } from 'mdast'
import { type MouseEvent, use } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ReferencesContext } from '../parser/references'

/** The raised number in the text. It leads to its footnote below, and back. */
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

/** Moves within this text only: another message has footnotes of the same numbers. */
export function jump(event: MouseEvent, selector: string) {
  const target = event.currentTarget.closest('.markdown')?.querySelector<HTMLElement>(selector)
  target?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  target?.focus({ preventScroll: true })
}
