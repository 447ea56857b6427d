import { FreshRecord } from '@/foundation/form/fresh-record'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { CliCredential } from '../cli-credential'
import { useCliCredentials } from '../use-cli-credentials'
import { CliCredentialForm } from './cli-credential-form'

interface CliCredentialFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Missing for a new one. */
  credential?: CliCredential
}

export function CliCredentialFormDialog({ open, onOpenChange, credential }: CliCredentialFormDialogProps) {
  const { t } = useTexts('cli-credentials')
  const query = useCliCredentials()
  const close = () => onOpenChange(false)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-2xl">
        <DialogHeader>
          <DialogTitle>{t(credential ? 'form.editTitle' : 'form.createTitle')}</DialogTitle>
        </DialogHeader>
        {credential ? (
          <FreshRecord query={query}>
            {(all) => (
              <CliCredentialForm
                credential={all.find(({ id }) => id === credential.id) ?? credential}
                onClose={close}
              />
            )}
          </FreshRecord>
        ) : (
          <CliCredentialForm onClose={close} />
        )}
      </DialogContent>
    </Dialog>
  )
}
