import { X } from 'lucide-react'
import { CopyField } from '@/foundation/form/copy-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { IconButton } from '@/foundation/ui/icon-button'
import type { StagedApiChatCredentials } from './api-chat-credentials-panel'

/** The last sight of credentials that were just saved. */
export function SavedOnceNotice({ saved, onDismiss }: { saved: StagedApiChatCredentials; onDismiss: () => void }) {
  const { t } = useTexts('api-chat')
  return (
    <Alert tone="success">
      <AlertTitle className="flex items-start justify-between">
        {t('credentials.savedOnceTitle')}
        <IconButton size="icon-xs" label={t('credentials.dismiss')} onClick={onDismiss}>
          <X />
        </IconButton>
      </AlertTitle>
      <AlertDescription>{t('credentials.savedOnceDesc')}</AlertDescription>
      <ApiChatCredentials {...saved} />
    </Alert>
  )
}

/** Credentials to copy, as far as there are any. */
export function ApiChatCredentials({ serverKey, signingSecret }: StagedApiChatCredentials) {
  const { t } = useTexts('api-chat')
  return (
    <div className="flex flex-col gap-3 pt-2 text-foreground">
      {serverKey && (
        <CopyField
          label={t('credentials.serverKeyLabel')}
          copyLabel={t('credentials.copyServerKey')}
          value={serverKey.key}
        />
      )}
      {signingSecret && (
        <CopyField
          label={t('credentials.signingSecretLabel')}
          copyLabel={t('credentials.copySigningSecret')}
          value={signingSecret}
        />
      )}
    </div>
  )
}
