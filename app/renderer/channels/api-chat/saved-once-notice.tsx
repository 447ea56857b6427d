import { X } from 'lucide-react'
import { CopyField } from '@/foundation/form/copy-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { IconButton } from '@/foundation/ui/icon-button'
import type { StagedApiChatCredentials } from './api-chat-credentials-panel'
import { useShownOnce } from './use-shown-once'

/** The last sight of credentials that were just saved. */
export function SavedOnceNotice({ saved, onDismiss }: { saved: StagedApiChatCredentials; onDismiss: () => void }) {
  const { t } = useTexts('api-chat')
  const { onCopied } = useShownOnce(saved)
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

/** Credentials to copy, as far as there are any. */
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
