import { Check, X } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from './icon-button'
import { Input } from './input'

interface RenameFormProps {
  /** The name to begin with. */
  value: string
  /** For screen readers. */
  label: string
  placeholder?: string
  /** A `Change` that takes the name as it was typed. */
  rename: { run: (name: string) => Promise<unknown>; isRunning: boolean }
  onClose: () => void
}

/** Stands in the place of a title while it is changed. What was typed stays when saving fails. */
export function RenameForm({ value, label, placeholder, rename, onClose }: RenameFormProps) {
  const { t } = useTexts('common')
  const [text, setText] = useState(value)

  function save(event: FormEvent) {
    event.preventDefault()
    if (!rename.isRunning) rename.run(text).then(onClose, () => {})
  }

  return (
    <form onSubmit={save} className="flex min-w-0 flex-1 items-center gap-1">
      <Input
        autoFocus
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => event.key === 'Escape' && onClose()}
        onFocus={(event) => event.target.select()}
        placeholder={placeholder}
        aria-label={label}
        className="h-8 max-w-md"
      />
      <IconButton type="submit" label={t('save')} waits={rename.isRunning}>
        <Check />
      </IconButton>
      <IconButton label={t('cancel')} onClick={onClose}>
        <X />
      </IconButton>
    </form>
  )
}
