import { ArrowLeft, CircleAlert, CircleQuestionMark } from 'lucide-react'
import { useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { Form } from '@/foundation/form/form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import type { ChannelInstance, ChannelPurpose } from '../channel-instance'
import { ChannelTypeIcon } from '../channel-type-icon'
import { getChannelTypeLabel } from '../channel-types'
import { useChannelChanges } from '../use-channel-instances'
import { buildChannelPayload, type ChannelDraft } from './channel-draft'
import { ChannelInstanceForm } from './channel-instance-form'
import { CHANNEL_WIZARDS } from './channel-wizards'
import type { DraftProps } from './draft-fields'
import { isMetaPlatform, useMetaVerification } from './use-meta-verification'

interface DraftStepProps extends DraftProps {
  purpose: ChannelPurpose
  onBack: () => void
  onCancel: () => void
  onSaved: (channel: ChannelInstance) => void
}

/** The form for the chosen platform, with the button that creates the channel. */
export function DraftStep({ form, purpose, onBack, onCancel, onSaved }: DraftStepProps) {
  const { t, tOr } = useTexts('channel-create')
  const { channelType, credentials } = form.values
  const { createInstance } = useChannelChanges()
  const verification = useMetaVerification(channelType, credentials)
  const needsVerification = isMetaPlatform(channelType) && !verification.result?.success
  const [error, setError] = useState('')

  async function create(draft: ChannelDraft) {
    setError('')
    const sent = buildChannelPayload(draft, purpose)
    try {
      const response = await createInstance.mutateAsync(sent)
      // The response may contain little more than the id, but the following steps need the type and settings, too.
      return { ...response, channel_type: channelType, config: response?.config ?? sent.config }
    } catch (failure) {
      setError(getMutationErrorMessage(failure))
      throw failure
    }
  }

  return (
    <Form form={form} onSubmit={create} onSaved={onSaved} className="flex min-w-0 flex-col gap-6">
      <div className="flex items-center gap-3 rounded-lg border border-border bg-surface p-3">
        <ChannelTypeIcon channelType={channelType} className="size-9" />
        <div className="min-w-0 flex-1">
          <p className="font-medium text-sm">{getChannelTypeLabel(channelType)}</p>
          <p className="text-muted-foreground text-xs">{tOr(`picker.descriptions.${channelType}`, '')}</p>
        </div>
      </div>
      <ChannelInstanceForm form={form} verification={verification} />
      <DialogFooter>
        {error && (
          <Alert variant="destructive" icon={<CircleAlert />} className="basis-full">
            <AlertDescription>{error}</AlertDescription>
          </Alert>
        )}
        <Button type="button" variant="ghost" className="mr-auto -ml-3" disabled={form.isSaving} onClick={onBack}>
          <ArrowLeft />
          {t('backToPlatforms')}
        </Button>
        {needsVerification && (
          <span className="flex items-center gap-1 text-muted-foreground text-xs max-sm:hidden">
            <CircleQuestionMark aria-hidden className="size-4" />
            {t('verification.verify')}
          </span>
        )}
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onCancel}>
          {t('common:cancel')}
        </Button>
        <Button type="submit" disabled={needsVerification} loading={form.isSaving}>
          {form.isSaving ? t('common:saving') : t(CHANNEL_WIZARDS[channelType]?.createLabel ?? 'create')}
        </Button>
      </DialogFooter>
    </Form>
  )
}
