import { Check, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'

interface EntryListProps {
  title: string
  addLabel: string
  onAdd: () => void
  children: ReactNode
}

/** A list of entries, with a heading and a button to add another one. */
export function EntryList({ title, addLabel, onAdd, children }: EntryListProps) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-2">
      <div className="flex items-center justify-between gap-2">
        <h3 id={id} className="font-medium text-sm">
          {title}
        </h3>
        <Button type="button" variant="outline" size="sm" onClick={onAdd}>
          <Plus />
          {addLabel}
        </Button>
      </div>
      {children}
    </section>
  )
}

/** Makes an entry the default, which is used where only one value is needed. */
export function DefaultButton({ isDefault, onClick }: { isDefault: boolean; onClick: () => void }) {
  const { t } = useTexts('customers')
  return (
    <Button
      type="button"
      variant="ghost"
      aria-pressed={isDefault}
      className={isDefault ? 'text-brand' : 'text-muted-foreground'}
      onClick={onClick}
    >
      {/* The invisible icon keeps its space, so that the fields of all entries line up. */}
      <Check className={isDefault ? undefined : 'invisible'} />
      {t('fields.defaultBadge')}
    </Button>
  )
}

interface RemoveButtonProps {
  label: string
  /** The entry's value. It distinguishes the buttons of several entries for screen readers. */
  entry: string
  onClick: () => void
}

export function RemoveButton({ label, entry, onClick }: RemoveButtonProps) {
  return (
    <IconButton label={entry ? `${label}: ${entry}` : label} className="text-muted-foreground" onClick={onClick}>
      <Trash2 />
    </IconButton>
  )
}
