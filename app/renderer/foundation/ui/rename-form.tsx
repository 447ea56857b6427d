import { Check, X } from 'lucide-react'
import { type FocusEvent, type MouseEvent, type SyntheticEvent, useRef, useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from './icon-button'
import { Input } from './input'

interface RenameFormProps {
  /** The name to begin with. */
  value: string
  /** For screen readers. */
  label: string
  placeholder?: string
  maxLength?: number
  /** A `Change` that takes the name as it was typed. */
  rename: { run: (name: string) => Promise<unknown>; isRunning: boolean }
  /** Going on to something else saves too, as in a list. Pressing a button of the form isn't leaving it. */
  savesWhenLeft?: boolean
  onClose: () => void
}

/** Stands in the place of a title while it is changed. What was typed stays when saving fails, or was typed while it ran. */
export function RenameForm(props: RenameFormProps) {
  const { value, label, placeholder, maxLength, rename, savesWhenLeft, onClose } = props
  const { t } = useTexts('common')
  const [text, setText] = useState(value)
  const [isTouched, setTouched] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  useUnsavedWarning(isTouched && text !== value && !savesWhenLeft, { isSaving: rename.isRunning })

  function save(event: SyntheticEvent) {
    event.preventDefault()
    // The name may have come or changed since.
    if (!isTouched) return onClose()
    rename.run(text).then(
      // Another name may have been typed since.
      () => field.current?.value === text && onClose(),
      () => {},
    )
  }

  function leave(event: FocusEvent) {
    // Another window may have the focus for a while.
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
        // Not again over what was typed, as when a lost connection is back.
        onFocus={(event) => text === value && event.target.select()}
        placeholder={placeholder}
        maxLength={maxLength}
        aria-label={label}
        className="h-8 min-w-24 max-w-md"
      />
      <IconButton type="submit" label={t('save')} waits={rename.isRunning} onMouseDown={keepFocus}>
        <Check />
      </IconButton>
      <IconButton label={t('cancel')} onMouseDown={keepFocus} onClick={onClose}>
        <X />
      </IconButton>
    </form>
  )
}

/** Some browsers give no focus to a pressed button, and the form would count as left. */
function keepFocus(event: MouseEvent) {
  event.preventDefault()
}
