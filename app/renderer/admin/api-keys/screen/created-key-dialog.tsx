import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { CopyButton } from '@/foundation/ui/copy-button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'

interface CreatedKeyDialogProps {
  /** Empty if there is no key to show. */
  apiKey: string
  onClose: () => void
}

/** Shows a whole key for the only time. Until it was copied, neither Escape nor a click outside closes the dialog. */
export function CreatedKeyDialog({ apiKey, onClose }: CreatedKeyDialogProps) {
  const { t } = useTexts('api-keys')
  const [copied, setCopied] = useState('')
  useUnsavedWarning(apiKey !== '' && apiKey !== copied, { isUncopied: true })
  return (
    <Dialog open={apiKey !== ''} onOpenChange={onClose} saving={copied !== apiKey}>
      <DialogContent showCloseButton={false}>
        <DialogHeader>
          <DialogTitle>{t('created.title')}</DialogTitle>
          <DialogDescription>{t('created.description')}</DialogDescription>
        </DialogHeader>
        <KeyText apiKey={apiKey} onCopied={() => setCopied(apiKey)} />
        <DialogFooter>
          <Button type="button" onClick={onClose}>
            {t('created.done')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function KeyText({ apiKey, onCopied }: { apiKey: string; onCopied: () => void }) {
  const { t } = useTexts('api-keys')
  // Keeps the key visible while the dialog fades out.
  const [shown] = useState(apiKey)
  return (
    <div className="flex flex-col gap-2.5 rounded-lg border border-border bg-muted p-3">
      <code onCopy={onCopied} className="select-all break-all font-mono text-sm">
        {shown}
      </code>
      <CopyButton value={shown} copied={t('created.copied')} onCopied={onCopied} className="self-start">
        {t('created.copy')}
      </CopyButton>
    </div>
  )
}
