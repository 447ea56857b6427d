import type { UseQueryResult } from '@tanstack/react-query'
import { useState } from 'react'
import { Field } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { announce } from '@/foundation/ui/announcer'
import { LoadFailure } from '@/foundation/ui/data-state'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'

interface SearchSelectProps {
  label: string
  required?: boolean
  error?: string
  /** Marks the search box as invalid, for an error that is shown elsewhere. */
  isMissing?: boolean
  search: string
  onSearch: (text: string) => void
  /** Called on Enter in the search box: selects the only match, or calls `openList` with the number of matches. */
  onEnter: (openList: (count: number) => void) => void
  searchPlaceholder: string
  value: string
  onChoose: (value: string) => void
  choices: { value: string; label: string }[]
  /** The maximum number of search results. */
  maxResults: number
  /** Also the accessible name of the select. */
  placeholder: string
  query: Pick<UseQueryResult, 'isLoading' | 'isPlaceholderData' | 'error' | 'refetch'>
  /** The search has found nothing. `choices` may still contain the selected record. */
  isEmpty: boolean
  emptyText: string
}

/** A select for more records than a list can show, with a search box that filters its options. */
export function SearchSelect(props: SearchSelectProps) {
  const { label, required, error, isMissing, search, onSearch, onEnter, searchPlaceholder, ...choice } = props
  const { value, onChoose, choices, maxResults, placeholder, query, isEmpty, emptyText } = choice
  const { t } = useTexts('orders')
  const [isOpen, setOpen] = useState(false)
  const isUnknown = search.trim() !== '' && isEmpty && !query.error && !query.isPlaceholderData
  const chosen = choices.find((one) => one.value === value)
  // The options of the previous search are hidden. Otherwise new ones could replace them just before the user clicks.
  const offered = query.isPlaceholderData ? [] : choices
  const nothingFound = (
    <span role="status" className="text-foreground">
      {emptyText}
      {chosen && ` · ${t('form.stillChosen', { name: chosen.label })}`}
    </span>
  )
  return (
    <Field label={label} required={required} error={error} hint={isUnknown && nothingFound}>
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
              const box = event.currentTarget
              // The user may have moved on, or changed the search, before the response arrived.
              const open = (count: number) => {
                if (box !== document.activeElement || box.value !== search) return
                setOpen(true)
                announce(t('common:found', { count }))
              }
              if (event.key === 'Enter' && search.trim()) onEnter(open)
            }}
          />
          <Select
            value={value}
            onValueChange={onChoose}
            disabled={query.isLoading}
            filtered
            open={isOpen}
            onOpenChange={setOpen}
          >
            <SelectTrigger aria-label={placeholder}>
              {/* Next to a search without results, the current choice would look like a match. */}
              {isUnknown ? (
                <span className="truncate text-faint-foreground">{placeholder}</span>
              ) : (
                <SelectValue placeholder={placeholder}>{chosen?.label}</SelectValue>
              )}
            </SelectTrigger>
            <SelectContent>
              {offered.map((choice) => (
                <SelectItem key={choice.value} value={choice.value}>
                  {choice.label}
                </SelectItem>
              ))}
              {offered.length >= maxResults && (
                <SelectItem value="part" disabled>
                  {t('common:part.first', { count: maxResults })}
                </SelectItem>
              )}
              {offered.length === 0 && (
                <SelectItem value="none" disabled>
                  {query.isPlaceholderData ? t('common:loading') : query.error ? t('common:loadFailed') : emptyText}
                </SelectItem>
              )}
            </SelectContent>
          </Select>
          {query.error && <LoadFailure error={query.error} onRetry={query.refetch} className="sm:col-span-2" />}
        </div>
      )}
    </Field>
  )
}
