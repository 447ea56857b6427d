import { Check, X } from 'lucide-react'
import { type FocusEvent, type MouseEvent, type SyntheticEvent, useRef, useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from './icon-button'
import { Input } from './input'

interface RenameFormProps {
  /** The current name. */
  value: string
  /** The accessible label. */
  label: string
  placeholder?: string
  maxLength?: number
  /** An `AppMutation` that receives the name as it was typed. */
  rename: { mutateAsync: (name: string) => Promise<unknown>; isPending: boolean }
  /** Also saves when the focus leaves the form, for names in a list. */
  savesWhenLeft?: boolean
  onClose: () => void
}

/**
 * Replaces a title while the user renames it. The form stays open if saving fails, or if the user edits the name
 * during the save.
 */
export function RenameForm(props: RenameFormProps) {
  const { value, label, placeholder, maxLength, rename, savesWhenLeft, onClose } = props
  const { t } = useTexts('common')
  const [text, setText] = useState(value)
  const [isTouched, setTouched] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  useUnsavedWarning(isTouched && text !== value && !savesWhenLeft, { isSaving: rename.isPending })

  function save(event: SyntheticEvent) {
    event.preventDefault()
    // Without an edit there is nothing to save, even if `value` has changed since the form was opened.
    if (!isTouched) return onClose()
    rename.mutateAsync(text).then(
      // The user may have typed another name since.
      () => field.current?.value === text && onClose(),
      () => {},
    )
  }

  function leave(event: FocusEvent) {
    // Switching to another browser window doesn't leave the form.
    if (savesWhenLeft && !event.currentTarget.contains(event.relatedTarget) && document.hasFocus()) save(event)
  }

  return (
    <form onSubmit={save} onBlur={leave} className="flex min-w-0 flex-1 items-center gap-1">
      <Input
        ref={field}
        autoFocus
        value={text}
        onChange={(event) => {
          setText(event.target.value)
          setTouched(true)
        }}
        onKeyDown={(event) => event.key === 'Escape' && onClose()}
        // Typed text isn't selected when the focus returns after a reconnect: the next key would replace it.
        onFocus={(event) => text === value && event.target.select()}
        placeholder={placeholder}
        maxLength={maxLength}
        aria-label={label}
        className="h-8 min-w-24 max-w-md"
      />
      <IconButton type="submit" label={t('save')} loading={rename.isPending} onMouseDown={keepFocus}>
        <Check />
      </IconButton>
      <IconButton label={t('cancel')} onMouseDown={keepFocus} onClick={onClose}>
        <X />
      </IconButton>
    </form>
  )
}

/** Some browsers don't focus a clicked button, and the form would count as left. */
function keepFocus(event: MouseEvent) {
  event.preventDefault()
}
