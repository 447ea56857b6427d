import { X } from 'lucide-react'
import { CopyField } from '@/foundation/form/copy-field'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { IconButton } from '@/foundation/ui/icon-button'
import { hasUncopied, type StagedApiChatCredentials } from './api-chat-keys'

interface SavedOnceNoticeProps {
  saved: StagedApiChatCredentials
  onCopied: (value: string) => void
  onDismiss: () => void
}

/** Shows credentials that were just saved. This is the last chance to copy them. */
export function SavedOnceNotice({ saved, onCopied, onDismiss }: SavedOnceNoticeProps) {
  const { t } = useTexts('api-chat')
  useUnsavedWarning(hasUncopied(saved), { isUncopied: true })
  return (
    <Alert tone="success">
      <AlertTitle className="flex items-start justify-between">
        {t('credentials.savedOnceTitle')}
        <IconButton size="icon-xs" label={t('credentials.dismiss')} onClick={onDismiss}>
          <X />
        </IconButton>
      </AlertTitle>
      <AlertDescription>{t('credentials.savedOnceDesc')}</AlertDescription>
      <ApiChatCredentials {...saved} onCopied={onCopied} />
    </Alert>
  )
}

interface ApiChatCredentialsProps extends StagedApiChatCredentials {
  onCopied: (value: string) => void
}

/** The credentials that are set, each with a copy button. */
export function ApiChatCredentials({ serverKey, signingSecret, onCopied }: ApiChatCredentialsProps) {
  const { t } = useTexts('api-chat')
  return (
    <div className="flex flex-col gap-3 pt-2 text-foreground">
      {serverKey && (
        <CopyField
          label={t('credentials.serverKeyLabel')}
          copyLabel={t('credentials.copyServerKey')}
          value={serverKey.key}
          onCopied={() => onCopied(serverKey.key)}
        />
      )}
      {signingSecret && (
        <CopyField
          label={t('credentials.signingSecretLabel')}
          copyLabel={t('credentials.copySigningSecret')}
          value={signingSecret}
          onCopied={() => onCopied(signingSecret)}
        />
      )}
    </div>
  )
}
