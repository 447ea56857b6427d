import type { UseQueryResult } from '@tanstack/react-query'
import { Field } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'

interface SearchedChoiceProps {
  label: string
  required?: boolean
  error?: string
  /** What is missing stands elsewhere, but is to be found here. */
  isMissing?: boolean
  search: string
  onSearch: (text: string) => void
  /** Enter in the box, which asks for the first of what was found. */
  onTakeFirst: () => void
  searchPlaceholder: string
  value: string
  onChoose: (value: string) => void
  choices: { value: string; label: string }[]
  /** How many the search gives at most. */
  most: number
  /** Also names the list of choices. */
  placeholder: string
  query: Pick<UseQueryResult, 'isLoading' | 'isError' | 'isPlaceholderData'>
  /** The query has found nothing, whatever `choices` hold besides. */
  isEmpty: boolean
  /** Tells of that. */
  emptyText: string
}

/** A choice among more records than a list can show: the box narrows the list beside it. */
export function SearchedChoice(props: SearchedChoiceProps) {
  const { label, required, error, isMissing, search, onSearch, onTakeFirst, searchPlaceholder, ...choice } = props
  const { value, onChoose, choices, most, placeholder, query, isEmpty, emptyText } = choice
  const { t } = useTexts('orders', 'common')
  const isUnknown = search.trim() !== '' && isEmpty && !query.isError && !query.isPlaceholderData
  const chosen = choices.find((one) => one.value === value)
  const nothingFound = (
    <span role="status" className="text-foreground">
      {emptyText}
      {chosen && ` · ${t('form.stillChosen', { name: chosen.label })}`}
    </span>
  )
  return (
    <Field
      label={label}
      required={required}
      error={error}
      // A list that couldn't be loaded says nothing by being empty.
      hint={query.isError ? t('common:loadFailed') : isUnknown && nothingFound}
    >
      {(control) => (
        <div className="grid gap-2 sm:grid-cols-2">
          <Input
            {...control}
            aria-invalid={isMissing || control['aria-invalid']}
            type="search"
            value={search}
            placeholder={searchPlaceholder}
            autoComplete="off"
            onChange={(event) => onSearch(event.target.value)}
            onKeyDown={(event) => {
              if (event.key === 'Enter' && search.trim()) onTakeFirst()
            }}
          />
          <Select value={value} onValueChange={onChoose} disabled={query.isLoading} isFound>
            <SelectTrigger aria-label={placeholder}>
              {/* Beside a search, the former choice would read as what it has found. */}
              {isUnknown ? (
                <span className="truncate text-faint-foreground">{placeholder}</span>
              ) : (
                <SelectValue placeholder={placeholder} />
              )}
            </SelectTrigger>
            <SelectContent>
              {choices.map((choice) => (
                <SelectItem key={choice.value} value={choice.value}>
                  {choice.label}
                </SelectItem>
              ))}
              {choices.length >= most && (
                <SelectItem value="part" disabled>
                  {t('common:part.first', { count: most })}
                </SelectItem>
              )}
              {choices.length === 0 && (
                <SelectItem value="none" disabled>
                  {emptyText}
                </SelectItem>
              )}
            </SelectContent>
          </Select>
        </div>
      )}
    </Field>
  )
}
