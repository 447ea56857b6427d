import { Field } from '@/foundation/form/fields'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'

interface SearchedChoiceProps {
  label: string
  search: string
  onSearch: (text: string) => void
  searchPlaceholder: string
  value: string
  onChoose: (value: string) => void
  choices: { value: string; label: string }[]
  /** Also names the list of choices. */
  placeholder: string
  /** Stands in an empty list. */
  emptyText: string
  loading: boolean
}

/** A choice among more records than a list can show: the box narrows the list beside it. */
export function SearchedChoice(props: SearchedChoiceProps) {
  const { label, search, onSearch, searchPlaceholder, value, onChoose, choices, placeholder, emptyText, loading } =
    props
  return (
    <Field label={label}>
      {(control) => (
        <div className="grid gap-2 sm:grid-cols-2">
          <Input
            {...control}
            type="search"
            value={search}
            placeholder={searchPlaceholder}
            autoComplete="off"
            onChange={(event) => onSearch(event.target.value)}
          />
          <Select value={value} onValueChange={onChoose} disabled={loading}>
            <SelectTrigger aria-label={placeholder}>
              <SelectValue placeholder={placeholder} />
            </SelectTrigger>
            <SelectContent>
              {choices.map((choice) => (
                <SelectItem key={choice.value} value={choice.value}>
                  {choice.label}
                </SelectItem>
              ))}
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
