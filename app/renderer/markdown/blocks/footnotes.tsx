import { use } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ReferencesContext } from '../parser/references'
import { blockElement } from './block-element'
import { jump } from './footnote-call'

/** The footnotes that the text refers to, listed below it. */
export function Footnotes() {
  const { t } = useTexts('common')
  const { footnotes } = use(ReferencesContext)
  if (footnotes.length === 0) return null
  return (
    <section className="md-footnotes" aria-label={t('markdown.footnotes')}>
      <ol>
        {footnotes.map(({ definition, calls }, index) => (
          <li key={definition.identifier} data-footnote={index + 1} tabIndex={-1}>
            {definition.children.map((child, position) => blockElement(child, position, () => false))}
            {calls.map((_, order) => (
              <button
                // biome-ignore lint/suspicious/noArrayIndexKey: the links back have no other identity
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
