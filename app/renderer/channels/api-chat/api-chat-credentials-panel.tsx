import { RefreshCw, Undo2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { CopyField, whenWhole } from '@/foundation/form/copy-field'
import { Field } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { CopyButton } from '@/foundation/ui/copy-button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { SavedLabel } from '../fields/saved-label'
import { generateApiChatServerKey, generateApiChatSigningSecret, type StagedApiChatCredentials } from './api-chat-keys'

interface ApiChatCredentialsPanelProps {
  staged: StagedApiChatCredentials
  onChange: (changes: Partial<StagedApiChatCredentials>) => void
  onCopied: (value: string) => void
  /** The channel is saved. Its stored credentials are kept unless new ones are staged. */
  isSaved?: boolean
  disabled?: boolean
}

/** Generates the key that a partner sends messages with, and takes the secret that signs the replies. */
export function ApiChatCredentialsPanel({
  staged,
  onChange,
  onCopied,
  isSaved,
  disabled,
}: ApiChatCredentialsPanelProps) {
  const { t } = useTexts('api-chat')
  const { serverKey, signingSecret } = staged
  const generateKey = () => onChange({ serverKey: generateApiChatServerKey() })
  const labelled = (text: string) =>
    isSaved ? { label: <SavedLabel>{text}</SavedLabel> } : { label: text, required: true }

  return (
    <div className="flex flex-col gap-4">
      {serverKey ? (
        <CopyField
          {...labelled(t('credentials.serverKeyLabel'))}
          tip={t('credentials.serverKeyHelp')}
          hint={t('credentials.oneTimeWarning')}
          copyLabel={t('credentials.copyServerKey')}
          value={serverKey.key}
          onCopied={() => onCopied(serverKey.key)}
          actions={
            <>
              <Button type="button" variant="outline" disabled={disabled} onClick={generateKey}>
                <RefreshCw />
                {t('credentials.regenerate')}
              </Button>
              {isSaved && (
                <IconButton
                  label={t('credentials.discard')}
                  disabled={disabled}
                  onClick={() => onChange({ serverKey: undefined })}
                >
                  <Undo2 />
                </IconButton>
              )}
            </>
          }
        />
      ) : (
        <Field
          group
          {...labelled(t('credentials.serverKeyLabel'))}
          tip={t('credentials.serverKeyHelp')}
          hint={isSaved ? t('credentials.keepExistingKeyHint') : undefined}
        >
          {() => (
            <Button type="button" variant="outline" className="w-fit" disabled={disabled} onClick={generateKey}>
              <RefreshCw />
              {t(isSaved ? 'credentials.rotateServerKey' : 'credentials.generateServerKey')}
            </Button>
          )}
        </Field>
      )}
      <SigningSecretField
        {...labelled(t('credentials.signingSecretLabel'))}
        value={signingSecret}
        onChange={(next) => onChange({ signingSecret: next })}
        onCopied={() => onCopied(signingSecret)}
        isSaved={isSaved}
        disabled={disabled}
      />
    </div>
  )
}

interface SigningSecretFieldProps {
  label: ReactNode
  required?: boolean
  value: string
  onChange: (secret: string) => void
  onCopied: () => void
  isSaved?: boolean
  disabled?: boolean
}

function SigningSecretField({ value, onChange, onCopied, isSaved, disabled, ...field }: SigningSecretFieldProps) {
  const { t } = useTexts('api-chat')
  return (
    <Field
      {...field}
      tip={t('credentials.signingSecretHelp')}
      hint={t('credentials.signingSecretWriteOnlyHint')}
      disabled={disabled}
    >
      {(control) => (
        <div className="flex gap-1.5">
          {/* Readable, because the user has to enter the same text in the partner's system. */}
          <Input
            {...control}
            autoComplete="off"
            spellCheck={false}
            autoCapitalize="none"
            className="font-mono"
            value={value}
            placeholder={t(
              isSaved ? 'credentials.signingSecretKeepPlaceholder' : 'credentials.signingSecretPlaceholder',
            )}
            onChange={({ target }) => onChange(target.value)}
            onCopy={whenWhole(onCopied)}
          />
          <CopyButton
            variant="outline"
            value={value}
            label={t('credentials.copySigningSecret')}
            disabled={disabled}
            onCopied={onCopied}
          />
          <Button
            type="button"
            variant="outline"
            disabled={disabled}
            onClick={() => onChange(generateApiChatSigningSecret())}
          >
            {t('credentials.generate')}
          </Button>
        </div>
      )}
    </Field>
  )
}
