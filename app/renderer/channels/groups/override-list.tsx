import { ChevronRight, Plus, Trash2 } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { useFieldFocus } from '@/foundation/hooks/use-field-focus'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { ChannelFieldList } from '../fields/channel-field-list'
import type { FieldValues } from '../fields/channel-field-schema'
import { GROUP_OVERRIDE_FIELDS } from '../fields/channel-fields'
import { writeConfig } from '../fields/config-values'

/** Settings by group or topic id. A missing setting inherits the channel's value. */
export type Overrides = Record<string, FieldValues>

interface OverrideListProps {
  overrides: Overrides
  onChange: (overrides: Overrides) => void
  labelOf: (id: string) => string
  addLabel: string
  placeholder: string
  /** Normalizes a typed id. If the result is empty, nothing is added. */
  cleanId?: (text: string) => string
  inputMode?: 'numeric'
  /** Rendered above the field for a new id. */
  suggestions?: ReactNode
  /** Rendered below the fields of an entry. */
  children?: (id: string) => ReactNode
}

/** Groups or topics with settings of their own, and a field for adding one. */
export function OverrideList(props: OverrideListProps) {
  const { overrides, onChange, labelOf, addLabel, placeholder, inputMode, suggestions, children } = props
  const { cleanId = (text) => text.trim() } = props
  const [typed, setTyped] = useState('')
  useUnsavedWarning(typed.trim() !== '')

  function add() {
    const id = cleanId(typed)
    if (!id || Object.hasOwn(overrides, id)) return
    onChange({ ...overrides, [id]: {} })
    setTyped('')
  }

  // Leaving the field adds the id, so that it isn't lost when the user clicks "Save" next.
  const visit = useFieldFocus(
    () => {},
    (isHidden) => {
      setTyped(cleanId(typed))
      if (!isHidden) add()
    },
  )

  function handleKey(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    event.preventDefault()
    add()
  }

  return (
    <div className="flex flex-col gap-2">
      {Object.entries(overrides).map(([id, override]) => (
        <OverrideEntry
          key={id}
          label={labelOf(id)}
          override={override}
          onChange={(key, value) => onChange({ ...overrides, [id]: writeConfig(override, { [key]: value }) })}
          onRemove={() => onChange(Object.fromEntries(Object.entries(overrides).filter(([other]) => other !== id)))}
        >
          {children?.(id)}
        </OverrideEntry>
      ))}
      {suggestions}
      <div className="flex gap-2">
        <Input
          {...visit}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={handleKey}
          placeholder={placeholder}
          aria-label={placeholder}
          inputMode={inputMode}
          autoComplete="off"
          spellCheck={false}
          className="max-w-80"
        />
        <Button
          type="button"
          variant="outline"
          // Leaving the field for this button adds the id. `disabled` would then remove the focus from the button.
          aria-disabled={!typed.trim()}
          className="aria-disabled:opacity-50"
          onClick={add}
        >
          <Plus />
          {addLabel}
        </Button>
      </div>
    </div>
  )
}

interface OverrideEntryProps {
  label: string
  override: FieldValues
  onChange: (key: string, value: unknown) => void
  onRemove: () => void
  children?: ReactNode
}

function OverrideEntry({ label, override, onChange, onRemove, children }: OverrideEntryProps) {
  const { t } = useTexts('channel-fields')
  // A new entry is expanded, so that the user can set it up.
  const [isNew] = useState(Object.keys(override).length === 0)
  return (
    <div ref={passFocusToNextRow} className="relative rounded-md border border-border bg-surface">
      <details open={isNew} className="group/override">
        <summary className="flex min-h-control select-none list-none items-center gap-1.5 rounded-md py-1 pr-12 pl-2 font-medium text-sm hover:bg-muted [&::-webkit-details-marker]:hidden">
          <ChevronRight
            aria-hidden
            className="size-4 shrink-0 text-muted-foreground transition-transform group-open/override:rotate-90"
          />
          <span className="wrap-anywhere min-w-0">{label}</span>
        </summary>
        <div className="flex flex-col gap-4 border-border border-t p-3">
          <ChannelFieldList
            fields={GROUP_OVERRIDE_FIELDS}
            channelType="override"
            values={override}
            onChange={onChange}
          />
          {children}
        </div>
      </details>
      <IconButton
        label={`${t('common:delete')}: ${label}`}
        className="absolute top-0 right-0.5 text-muted-foreground"
        onClick={onRemove}
      >
        <Trash2 />
      </IconButton>
    </div>
  )
}
