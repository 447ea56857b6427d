import type { ClipboardEvent, ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { Input } from '@/foundation/ui/input'
import { Field } from './fields'

interface CopyFieldProps {
  label: ReactNode
  required?: boolean
  value: string
  /** The value is on its way. */
  loading?: boolean
  /** What the button is called where several stand together. */
  copyLabel?: string
  onCopied?: () => void
  tip?: string
  hint?: string
  /** Further buttons. */
  actions?: ReactNode
}

/** A value that people take elsewhere: read only, with a button that copies it. */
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

/** For a copy by hand: browsers tell of it also where nothing was selected, and part of a key is none. */
export function whenWhole(onCopied?: () => void) {
  return ({ currentTarget: { value, selectionStart, selectionEnd } }: ClipboardEvent<HTMLInputElement>) => {
    if (selectionStart === 0 && selectionEnd === value.length) onCopied?.()
  }
}
