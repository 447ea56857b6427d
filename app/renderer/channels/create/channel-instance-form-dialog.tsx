import { Suspense, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useAgents } from '@/agents/use-agents'
import { useForm } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { Skeleton } from '@/foundation/ui/skeleton'
import type { ChannelInstance, ChannelPurpose } from '../channel-instance'
import { ApiChatSummary } from './api-chat-summary'
import { choosePlatform, newDraft } from './channel-draft'
import { channelDraftSchema } from './channel-draft-schema'
import { ChannelPlatformPicker } from './channel-platform-picker'
import { CHANNEL_WIZARDS } from './channel-wizards'
import { addCopied } from './draft-fields'
import { DraftStep } from './draft-step'
import { FirstSetup } from './first-setup'

interface ChannelInstanceFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The purpose of the new channel. It decides which platforms are offered. */
  purpose: ChannelPurpose
  /** Called after the dialog has closed, if a channel was created. */
  onCreated: (channel: ChannelInstance) => void
}

/**
 * Connects a new channel: the user chooses a platform, fills in its form, and signs in or copies its keys if the type
 * needs it.
 */
export function ChannelInstanceFormDialog({ open, onOpenChange, purpose, onCreated }: ChannelInstanceFormDialogProps) {
  const created = useRef<ChannelInstance>(undefined)
  // The keys can't be shown again, so a click outside must not close the dialog.
  const [showsKeys, setShowsKeys] = useState(false)

  function close() {
    const channel = created.current
    created.current = undefined
    onOpenChange(false)
    if (channel) onCreated(channel)
  }

  return (
    <Dialog open={open} onOpenChange={(next) => next || close()} saving={showsKeys}>
      <DialogContent className="sm:max-w-3xl" showCloseButton={!showsKeys}>
        <ErrorBoundary>
          <Suspense fallback={<Skeleton className="h-96" />}>
            <ConnectChannel
              purpose={purpose}
              onCreated={(channel) => {
                created.current = channel
                setShowsKeys(channel.channel_type === 'api_chat')
              }}
              onClose={close}
            />
          </Suspense>
        </ErrorBoundary>
      </DialogContent>
    </Dialog>
  )
}

interface ConnectChannelProps extends Pick<ChannelInstanceFormDialogProps, 'purpose' | 'onCreated'> {
  onClose: () => void
}

function ConnectChannel({ purpose, onCreated, onClose }: ConnectChannelProps) {
  const { t } = useTexts('channel-create')
  const { agents } = useAgents()
  const form = useForm(channelDraftSchema, newDraft(purpose))
  const [isPicking, setPicking] = useState(true)
  const [created, setCreated] = useState<ChannelInstance>()
  const [hasTyped, setTyped] = useState(false)
  useUnsavedWarning((hasTyped || form.isDirty) && !created)

  const firstAgent = agents[0]?.id ?? ''
  const chooseAgent = useEffectEvent(() => {
    if (form.getValues().agentId) return
    if (form.isDirty) form.setValue('agentId', firstAgent)
    // Preselecting an agent isn't user input: closing the dialog must not ask about unsaved changes.
    else form.reset({ ...form.getValues(), agentId: firstAgent })
  })
  // The agents may load after the form.
  useEffect(() => {
    if (firstAgent) chooseAgent()
  }, [firstAgent])

  function pick(channelType: string) {
    const next = choosePlatform(form.getValues(), channelType)
    // `reset` clears the errors of the previous platform, but also `isDirty`. The user's input still isn't saved.
    if (form.isDirty) setTyped(true)
    form.reset(next)
    setPicking(false)
  }

  function handleCreated(channel: ChannelInstance | undefined) {
    if (!channel?.id) return onClose()
    onCreated(channel)
    if (channel.channel_type === 'api_chat' || CHANNEL_WIZARDS[channel.channel_type]) setCreated(channel)
    else onClose()
  }

  if (created?.channel_type === 'api_chat')
    return (
      <ApiChatSummary
        channel={created}
        credentials={form.values.apiChat}
        onCopied={(value) => addCopied(form, value)}
        onClose={onClose}
      />
    )
  if (created) return <FirstSetup channel={created} onClose={onClose} />
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex flex-wrap items-center gap-2">
          {t(purpose === 'customer' ? 'customerTitle' : 'internalTitle')}
          <Badge variant="secondary">{t(isPicking ? 'step1Title' : 'step2Title')}</Badge>
        </DialogTitle>
      </DialogHeader>
      {isPicking ? (
        <ChannelPlatformPicker purpose={purpose} selected={form.values.channelType} onSelect={pick} />
      ) : (
        <DraftStep
          form={form}
          purpose={purpose}
          onBack={() => setPicking(true)}
          onCancel={onClose}
          onSaved={handleCreated}
        />
      )}
    </>
  )
}
