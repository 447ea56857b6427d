import { Check, Copy } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook } from './button'
import { IconButton } from './icon-button'
import { Spinner } from './spinner'

interface CopyButtonProps extends ButtonLook {
  /** The text, or a function that creates it on a click. */
  value: string | (() => string)
  /** The accessible label, by default "Copy". */
  label?: string
  /** The text next to the icon. Without it the label is shown in a tooltip. */
  children?: ReactNode
  /** Replaces `children` for two seconds after copying. */
  copied?: ReactNode
  /** The text of a toast after copying. */
  successToast?: string
  onCopied?: () => void
  /** The text is still being loaded. */
  loading?: boolean
  disabled?: boolean
  className?: string
}

/** Copies a text. For two seconds afterwards it shows a check mark, and screen readers announce "Copied". */
export function CopyButton({
  value,
  label,
  children,
  copied: copiedText,
  successToast,
  onCopied,
  loading,
  ...props
}: CopyButtonProps) {
  const { t } = useTexts('common')
  const { copied, copy } = useClipboard()
  // Screen readers only announce changes in a live region that existed before.
  const [wasClicked, setClicked] = useState(false)

  async function copyNow() {
    setClicked(true)
    if (!(await copy(typeof value === 'string' ? value : value()))) return
    if (successToast) toast.success(successToast)
    onCopied?.()
  }

  const buttonProps = { ...props, disabled: props.disabled || loading || value === '', onClick: copyNow }
  const icon = loading ? <Spinner /> : copied ? <Check className="text-success" /> : <Copy />
  return (
    <>
      {children ? (
        <Button type="button" variant="outline" aria-label={label} {...buttonProps}>
          {icon}
          {copied && copiedText ? copiedText : children}
        </Button>
      ) : (
        <IconButton label={label ?? t('copy')} {...buttonProps}>
          {icon}
        </IconButton>
      )}
      {wasClicked && !successToast && (
        <span role="status" className="sr-only">
          {copied && t('copied')}
        </span>
      )}
    </>
  )
}
