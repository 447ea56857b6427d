import { type ReactNode, useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { SearchInput } from './search-input'
import { TruncatedListNotice } from './truncated-list-notice'

/** Longer lists get a search field, and are never rendered completely: a thousand entries would block the page. */
export const MAX_WITHOUT_SEARCH = 50

interface SearchableOptionsProps<Item> {
  items: readonly Item[]
  /** Returns the text in which to search. */
  textOf: (item: Item) => string
  /** Called after the user has searched. */
  onSearch?: () => void
  /** Renders the matching items. */
  children: (items: readonly Item[]) => ReactNode
}

/** A list of options on the page itself, with a search field if there are many. `Select` does the same in a menu. */
export function SearchableOptions<Item>({ items, textOf, onSearch, children }: SearchableOptionsProps<Item>) {
  const { t } = useTexts('common')
  const [text, setText] = useState('')
  if (items.length <= MAX_WITHOUT_SEARCH) return children(items)
  const matchesSearch = createTextFilter(text)
  const matching = items.filter((item) => matchesSearch(textOf(item)))
  const shown = matching.slice(0, MAX_WITHOUT_SEARCH)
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
      <TruncatedListNotice count={shown.length} limit={MAX_WITHOUT_SEARCH} total={matching.length} />
    </div>
  )
}
