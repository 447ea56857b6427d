import { Check, Copy } from 'lucide-react'
import type { ReactNode } from 'react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { Spinner } from '@/foundation/ui/spinner'
import { Field } from './fields'

interface CopyFieldProps {
  label: ReactNode
  value: string
  /** The value is on its way. */
  loading?: boolean
  /** What the button is called where several stand together. */
  copyLabel?: string
  tip?: string
  hint?: string
  /** Further buttons. */
  actions?: ReactNode
  className?: string
}

/** A value that people take elsewhere: read only, with a button that copies it. */
export function CopyField({ value, loading, copyLabel, actions, ...field }: CopyFieldProps) {
  const { t } = useTexts('common')
  const { copied, copy } = useClipboard()
  return (
    <Field {...field}>
      {(control) => (
        <div className="flex gap-1.5">
          <Input
            {...control}
            readOnly
            value={loading ? '' : value}
            placeholder={loading ? t('loading') : '—'}
            className="font-mono"
          />
          <IconButton
            variant="outline"
            label={copyLabel ?? t('copy')}
            disabled={loading || !value}
            onClick={() => copy(value)}
          >
            {loading ? <Spinner /> : copied ? <Check className="text-success" /> : <Copy />}
          </IconButton>
          {actions}
        </div>
      )}
    </Field>
  )
}
