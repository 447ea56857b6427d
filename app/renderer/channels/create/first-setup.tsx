import { CircleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useKeepDialogOpen } from '@/foundation/leaving/use-keep-dialog-open'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { ChannelInstance } from '../channel-instance'
import { getChannelTypeLabel } from '../channel-types'
import { useUpdateChannel } from '../detail/use-channel-detail'
import type { FieldValues } from '../fields/channel-field-schema'
import { writeConfig } from '../fields/config-values'
import { CHANNEL_WIZARDS } from './channel-wizards'

/** How long the success message is shown, in milliseconds. */
const SUCCESS_DURATION = 1200

/** The steps after creating a channel: signing in, then the settings that need it. Both can be skipped. */
export function FirstSetup({ channel, onClose }: { channel: ChannelInstance; onClose: () => void }) {
  const { t } = useTexts('channel-create')
  const [isSignedIn, setSignedIn] = useState(false)
  const [isConfiguring, setConfiguring] = useState(false)
  // While signing in, only the buttons close the dialog.
  useKeepDialogOpen(!isConfiguring)

  const showConfig = useEffectEvent(() => setConfiguring(true))
  useEffect(() => {
    if (!isSignedIn) return
    const timer = setTimeout(() => showConfig(), SUCCESS_DURATION)
    return () => clearTimeout(timer)
  }, [isSignedIn])

  const wizard = CHANNEL_WIZARDS[channel.channel_type]
  if (!wizard) return null
  return (
    <>
      <DialogHeader>
        <DialogTitle>
          {t(isConfiguring ? 'configure' : 'authenticate', { label: getChannelTypeLabel(channel.channel_type) })}
        </DialogTitle>
      </DialogHeader>
      {isConfiguring ? (
        <ConfigStep channel={channel} isSignedIn={isSignedIn} onClose={onClose} />
      ) : (
        <wizard.AuthStep
          instanceId={channel.id}
          onComplete={() => setSignedIn(true)}
          onSkip={() => setConfiguring(true)}
        />
      )}
    </>
  )
}

interface ConfigStepProps {
  channel: ChannelInstance
  isSignedIn: boolean
  onClose: () => void
}

function ConfigStep({ channel, isSignedIn, onClose }: ConfigStepProps) {
  const { t } = useTexts('channel-create')
  const update = useUpdateChannel(channel.id)
  const form = useForm<FieldValues>(undefined, {})
  const wizard = CHANNEL_WIZARDS[channel.channel_type]
  const [error, setError] = useState('')

  async function save(values: FieldValues) {
    setError('')
    try {
      await update.mutateAsync((stored) => ({ config: writeConfig(stored.config, values) }))
    } catch (failure) {
      setError(getMutationErrorMessage(failure))
      throw failure
    }
  }

  return (
    <Form form={form} onSubmit={save} onSaved={onClose}>
      {wizard && (
        <wizard.ConfigStep
          instanceId={channel.id}
          isSignedIn={isSignedIn}
          values={form.values}
          onChange={(key, value) => form.setValues({ [key]: value })}
        />
      )}
      <DialogFooter>
        {error && (
          <Alert variant="destructive" icon={<CircleAlert />} className="basis-full">
            <AlertDescription>{error}</AlertDescription>
          </Alert>
        )}
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onClose}>
          {t('skip')}
        </Button>
        <Button type="submit" loading={form.isSaving}>
          {form.isSaving ? t('common:saving') : t('common:done')}
        </Button>
      </DialogFooter>
    </Form>
  )
}
