import { FreshRecord } from '@/foundation/form/fresh-record'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { CliCredential } from '../cli-credential'
import { useCliCredentials } from '../use-cli-credentials'
import { CliCredentialForm } from './cli-credential-form'

interface CliCredentialFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Undefined for a new credential. */
  credential?: CliCredential
}

export function CliCredentialFormDialog({ open, onOpenChange, credential }: CliCredentialFormDialogProps) {
  const { t } = useTexts('cli-credentials')
  const query = useCliCredentials()
  const close = () => onOpenChange(false)
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      title={t(credential ? 'form.editTitle' : 'form.createTitle')}
    >
      {credential ? (
        <FreshRecord query={query}>
          {(all) => (
            <CliCredentialForm credential={all.find(({ id }) => id === credential.id) ?? credential} onClose={close} />
          )}
        </FreshRecord>
      ) : (
        <CliCredentialForm onClose={close} />
      )}
    </TitledDialog>
  )
}
