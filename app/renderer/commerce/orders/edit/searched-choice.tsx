import type { UseQueryResult } from '@tanstack/react-query'
import { useState } from 'react'
import { Field } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { announce } from '@/foundation/ui/announcer'
import { LoadFailure } from '@/foundation/ui/data-state'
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
  /** Enter in the box, which takes the only one that was found, or else asks for the list of so many. */
  onTakeOnly: (orOpen: (count: number) => void) => void
  searchPlaceholder: string
  value: string
  onChoose: (value: string) => void
  choices: { value: string; label: string }[]
  /** How many the search gives at most. */
  most: number
  /** Also names the list of choices. */
  placeholder: string
  query: Pick<UseQueryResult, 'isLoading' | 'isPlaceholderData' | 'error' | 'refetch'>
  /** The query has found nothing, whatever `choices` hold besides. */
  isEmpty: boolean
  /** Tells of that. */
  emptyText: string
}

/** A choice among more records than a list can show: the box narrows the list beside it. */
export function SearchedChoice(props: SearchedChoiceProps) {
  const { label, required, error, isMissing, search, onSearch, onTakeOnly, searchPlaceholder, ...choice } = props
  const { value, onChoose, choices, most, placeholder, query, isEmpty, emptyText } = choice
  const { t } = useTexts('orders')
  const [isOpen, setOpen] = useState(false)
  const isUnknown = search.trim() !== '' && isEmpty && !query.error && !query.isPlaceholderData
  const chosen = choices.find((one) => one.value === value)
  // Others will stand in the places of those that a former text has found, maybe under a finger that is on its way.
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
              // Whoever has gone on by then isn't called back.
              const open = (count: number) => {
                if (box !== document.activeElement || box.value !== search) return
                setOpen(true)
                announce(t('common:found', { count }))
              }
              if (event.key === 'Enter' && search.trim()) onTakeOnly(open)
            }}
          />
          <Select
            value={value}
            onValueChange={onChoose}
            disabled={query.isLoading}
            isFound
            open={isOpen}
            onOpenChange={setOpen}
          >
            <SelectTrigger aria-label={placeholder}>
              {/* Beside a search, the former choice would read as what it has found. */}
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
              {offered.length >= most && (
                <SelectItem value="part" disabled>
                  {t('common:part.first', { count: most })}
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
