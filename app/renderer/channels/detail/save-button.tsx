import { useState } from 'react'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'

interface SaveButtonProps {
  label: string
  disabled?: boolean
  /** Rejects on failure, after showing the error. */
  onSave: () => Promise<void>
}

/** The save bar of a single tab. */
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
