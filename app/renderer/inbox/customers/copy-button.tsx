import { Check, Copy } from 'lucide-react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'

/** Takes a number or an address along. */
export function CopyButton({ value, label }: { value: string; label?: string }) {
  const { t } = useTexts('customers')
  const { copied, copy } = useClipboard()
  return (
    <IconButton
      size="icon-xs"
      className="text-muted-foreground"
      label={label ?? t('actions.copy', { value })}
      onClick={async () => {
        if (await copy(value)) toast.success(t('copied'))
      }}
    >
      {copied ? <Check className="text-success" /> : <Copy />}
    </IconButton>
  )
}
