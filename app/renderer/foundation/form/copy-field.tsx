import type { ClipboardEvent, ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { Input } from '@/foundation/ui/input'
import { Field } from './fields'

interface CopyFieldProps {
  label: ReactNode
  required?: boolean
  value: string
  loading?: boolean
  /** The accessible name of the copy button, to tell it from others next to it. */
  copyLabel?: string
  onCopied?: () => void
  tip?: string
  hint?: string
  /** Further buttons after the copy button. */
  actions?: ReactNode
}

/** A read-only value with a copy button, such as a webhook URL or an API key. */
export function CopyField({ value, loading, copyLabel, onCopied, actions, ...field }: CopyFieldProps) {
  const { t } = useTexts('common')
  return (
    <Field {...field}>
      {(control) => (
        <div className="flex gap-1.5">
          <Input
            {...control}
            readOnly
            value={loading ? '' : value}
            placeholder={loading ? t('loading') : '—'}
            onCopy={whenWhole(onCopied)}
            className="font-mono"
          />
          <CopyButton variant="outline" value={value} label={copyLabel} loading={loading} onCopied={onCopied} />
          {actions}
        </div>
      )}
    </Field>
  )
}

/**
 * An `onCopy` handler that calls `onCopied` only if the whole value was selected. Browsers fire the event for any
 * selection, even an empty one, and a part of a key is useless.
 */
export function whenWhole(onCopied?: () => void) {
  return ({ currentTarget: { value, selectionStart, selectionEnd } }: ClipboardEvent<HTMLInputElement>) => {
    if (selectionStart === 0 && selectionEnd === value.length) onCopied?.()
  }
}
