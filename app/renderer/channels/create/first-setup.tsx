import { CircleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { getChangeFailure } from '@/foundation/errors/get-error-message'
import { useHoldWindow } from '@/foundation/leaving/use-hold-window'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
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

const TIME_TO_READ = 1200

/** The steps after creating a channel: signing in, then the settings that need it. Both can be skipped. */
export function FirstSetup({ channel, onClose }: { channel: ChannelInstance; onClose: () => void }) {
  const { t } = useTexts('channel-create')
  const [isSignedIn, setSignedIn] = useState(false)
  const [isConfiguring, setConfiguring] = useState(false)
  // While signing in, only the buttons close the dialog.
  useHoldWindow(!isConfiguring)

  const goOn = useEffectEvent(() => setConfiguring(true))
  useEffect(() => {
    if (!isSignedIn) return
    const timer = setTimeout(() => goOn(), TIME_TO_READ)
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
  const [values, setValues] = useState<FieldValues>({})
  useUnsavedWarning(Object.keys(values).length > 0)
  const wizard = CHANNEL_WIZARDS[channel.channel_type]
  useHoldWindow(update.isRunning)
  const [refusal, setRefusal] = useState('')
  const save = () => {
    setRefusal('')
    update
      .run((stored) => ({ config: writeConfig(stored.config, values) }))
      .then(onClose, (failure: unknown) => setRefusal(getChangeFailure(failure)))
  }
  return (
    <>
      {wizard && (
        <wizard.ConfigStep
          instanceId={channel.id}
          isSignedIn={isSignedIn}
          values={values}
          onChange={(key, value) => setValues((now) => ({ ...now, [key]: value }))}
        />
      )}
      <DialogFooter>
        {refusal && (
          <Alert variant="destructive" icon={<CircleAlert />} className="basis-full">
            <AlertDescription>{refusal}</AlertDescription>
          </Alert>
        )}
        <Button type="button" variant="outline" disabled={update.isRunning} onClick={onClose}>
          {t('skip')}
        </Button>
        <Button type="button" waits={update.isRunning} onClick={save}>
          {update.isRunning ? t('common:saving') : t('common:done')}
        </Button>
      </DialogFooter>
    </>
  )
}
