import type { FootnoteReference } from 'mdast'
import { type MouseEvent, use } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ReferencesContext } from '../parser/references'
import { blockElement } from './block-element'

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

/** The footnotes that the text mentions, below it. */
export function Footnotes() {
  const { t } = useTexts('common')
  const { footnotes } = use(ReferencesContext)
  if (footnotes.length === 0) return null
  return (
    <section className="md-footnotes" aria-label={t('markdown.footnotes')}>
      <ol>
        {footnotes.map(({ definition, calls }, index) => (
          <li key={definition.identifier} data-footnote={index + 1} tabIndex={-1}>
            {definition.children.map((child, place) => blockElement(child, place, () => false))}
            {calls.map((_, order) => (
              <button
                // biome-ignore lint/suspicious/noArrayIndexKey: a mark is known by its place among the marks
                key={order}
                type="button"
                className="md-footnote-call"
                title={t('markdown.backToText')}
                aria-label={t('markdown.backToText')}
                onClick={(event) => jump(event, `[data-footnote-call="${index + 1}-${order}"]`)}
              >
                ↩
              </button>
            ))}
          </li>
        ))}
      </ol>
    </section>
  )
}

/** Moves within this text only: another message has footnotes of the same numbers. */
function jump(event: MouseEvent, selector: string) {
  const target = event.currentTarget.closest('.markdown')?.querySelector<HTMLElement>(selector)
  target?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  target?.focus({ preventScroll: true })
}
