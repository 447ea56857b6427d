import { type ReactNode, useState } from 'react'
import { searchTexts } from '@/foundation/format/same-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { PartNote } from './part-note'
import { SearchInput } from './search-input'

/** More choices than these are searched, and never drawn all at once: a thousand would hold up the page. */
export const MOST_UNSEARCHED = 50

interface ManyChoicesProps<Item> {
  items: readonly Item[]
  /** What a search looks at. */
  textOf: (item: Item) => string
  /** Told when the search has changed what is listed. */
  onSearch?: () => void
  /** Draws those in question. */
  children: (items: readonly Item[]) => ReactNode
}

/** Choices that stand on the page itself, under a search once they are many. In a menu a `Select` does the same. */
export function ManyChoices<Item>({ items, textOf, onSearch, children }: ManyChoicesProps<Item>) {
  const { t } = useTexts('common')
  const [text, setText] = useState('')
  if (items.length <= MOST_UNSEARCHED) return children(items)
  const isMeant = searchTexts(text)
  const matching = items.filter((item) => isMeant(textOf(item)))
  const shown = matching.slice(0, MOST_UNSEARCHED)
  return (
    <div className="flex flex-col gap-2">
      <SearchInput
        value={text}
        onChange={(next) => {
          setText(next)
          onSearch?.()
        }}
        placeholder={t('searchPlaceholder')}
        delay={100}
        className="sm:w-full"
      />
      {shown.length > 0 ? children(shown) : <p className="text-muted-foreground text-sm">{t('noMatch')}</p>}
      <PartNote count={shown.length} most={MOST_UNSEARCHED} total={matching.length} />
    </div>
  )
}
