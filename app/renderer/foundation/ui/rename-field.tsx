import { Check, X } from 'lucide-react'
import { type FocusEvent, type KeyboardEvent, type MouseEvent, useState } from 'react'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { IconButton } from './icon-button'
import { Input } from './input'

interface RenameFieldProps {
  /** As it is now. */
  name: string
  /** What is being changed, for screen readers. */
  label: string
  /** Told when somebody leaves nothing of it. */
  emptyError: string
  maxLength?: number
  /** Tells by itself when it fails; the typed text stays then. */
  onSave: (name: string) => Promise<unknown>
  onClose: () => void
  className?: string
}

/**
 * Takes the place of a name while somebody changes it. Enter and leaving the field save, Escape takes everything back.
 * Pressing a button of its own isn't leaving.
 */
export function RenameField({ name, label, emptyError, maxLength, onSave, onClose, className }: RenameFieldProps) {
  const { t } = useTexts('common')
  const [text, setText] = useState(name)
  const [isSaving, setSaving] = useState(false)

  async function commit() {
    const next = text.trim()
    if (isSaving) return
    if (!next) toast.error(emptyError)
    else if (next === name) onClose()
    else {
      setSaving(true)
      await onSave(next).then(onClose, () => setSaving(false))
    }
  }

  function leave({ currentTarget, relatedTarget }: FocusEvent) {
    // A switch to another window leaves the field as it is.
    if (!currentTarget.contains(relatedTarget) && document.hasFocus()) void commit()
  }

  function handleKey(event: KeyboardEvent) {
    if (event.key === 'Enter') void commit()
    if (event.key === 'Escape' && !isSaving) onClose()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears when the focus leaves all that it holds
    <span className={cn('flex min-w-0 items-center gap-0.5', className)} onBlur={leave}>
      <Input
        autoFocus
        aria-label={label}
        value={text}
        maxLength={maxLength}
        readOnly={isSaving}
        onChange={(event) => setText(event.target.value)}
        onFocus={(event) => event.target.select()}
        onKeyDown={handleKey}
        className="h-control-sm"
      />
      <IconButton size="icon-xs" label={t('save')} waits={isSaving} onMouseDown={keepFocus} onClick={commit}>
        <Check />
      </IconButton>
      <IconButton size="icon-xs" label={t('cancel')} disabled={isSaving} onMouseDown={keepFocus} onClick={onClose}>
        <X />
      </IconButton>
    </span>
  )
}

/** Some browsers give no focus to a pressed button: the field would count as left. */
function keepFocus(event: MouseEvent) {
  event.preventDefault()
}
