import { Check, Copy } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook } from './button'
import { IconButton } from './icon-button'
import { Spinner } from './spinner'

interface CopyButtonProps extends ButtonLook {
  /** The text, or what makes it once it is wanted. */
  value: string | (() => string)
  /** Its name; "Copy" unless given. */
  label?: string
  /** Words beside the icon, which then needs no tooltip. */
  children?: ReactNode
  /** The words in their place for a moment, once it was copied. */
  copied?: ReactNode
  /** What a toast says once it was copied. */
  done?: string
  onCopied?: () => void
  /** The text is on its way. */
  loading?: boolean
  disabled?: boolean
  className?: string
}

/** Copies a text, and shows for two seconds that it has: a tick for the eye, a word for screen readers. */
export function CopyButton({
  value,
  label,
  children,
  copied: words,
  done,
  onCopied,
  loading,
  ...props
}: CopyButtonProps) {
  const { t } = useTexts('common')
  const { copied, copy } = useClipboard()
  // What is to be read out has to be there a moment before its text.
  const [wasPressed, setPressed] = useState(false)

  async function copyNow() {
    setPressed(true)
    if (!(await copy(typeof value === 'string' ? value : value()))) return
    if (done) toast.success(done)
    onCopied?.()
  }

  const look = { ...props, disabled: props.disabled || loading || value === '', onClick: copyNow }
  const icon = loading ? <Spinner /> : copied ? <Check className="text-success" /> : <Copy />
  return (
    <>
      {children ? (
        <Button type="button" variant="outline" aria-label={label} {...look}>
          {icon}
          {copied && words ? words : children}
        </Button>
      ) : (
        <IconButton label={label ?? t('copy')} {...look}>
          {icon}
        </IconButton>
      )}
      {wasPressed && !done && (
        <span role="status" className="sr-only">
          {copied && t('copied')}
        </span>
      )}
    </>
  )
}
