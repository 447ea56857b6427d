import { useState } from 'react'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'

interface SaveButtonProps {
  label: string
  disabled?: boolean
  /** Rejects after it has told of the failure. */
  onSave: () => Promise<void>
}

/** Saves one tab by itself. */
export function SaveButton({ label, disabled, onSave }: SaveButtonProps) {
  const [isSaving, setSaving] = useState(false)
  function save() {
    setSaving(true)
    onSave()
      .catch(() => {})
      .finally(() => setSaving(false))
  }
  return <StickySaveBar label={label} disabled={disabled} saving={isSaving} onSave={save} />
}
