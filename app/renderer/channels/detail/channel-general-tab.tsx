import { useState } from 'react'
import { AgentField } from '@/agents/agent-field'
import { Field, SelectField, SwitchField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { Input } from '@/foundation/ui/input'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'
import { Textarea } from '@/foundation/ui/textarea'
import { ApiChatIntegrationPanel } from '../api-chat/api-chat-integration-panel'
import { OperatorOnlyBadge } from '../api-chat/operator-only-badge'
import type { ChannelInstance } from '../channel-instance'
import { getChannelTypeName } from '../channel-types'
import { normalizePublicHttpsUrl } from '../endpoints/public-https-url'
import { ChannelFieldList } from '../fields/channel-field-list'
import { TeamField } from '../fields/team-field'
import {
  CARE_LIMITS,
  clampCareNumber,
  type GeneralForm,
  generalFieldsOf,
  generalFormOf,
  generalFormSchema,
  toGeneralChanges,
} from './general-form'
import type { UpdateChannel } from './use-channel-detail'
import { buildWebchatEmbedSnippet } from './webchat-embed-snippet'

interface ChannelGeneralTabProps {
  instance: ChannelInstance
  onUpdate: UpdateChannel
}

/** The channel's name, agent, purpose and policies. */
export function ChannelGeneralTab({ instance, onUpdate }: ChannelGeneralTabProps) {
  const { t } = useTexts('channel-detail')
  const { channel_type, config } = instance
  const isApiChat = channel_type === 'api_chat'
  const edits = useForm(generalFormSchema, generalFormOf(instance))
  const { values: form, setValues, isSaving } = edits
  useUnsavedWarning(edits.isDirty, { isSaving: edits.isSaving })
  const [isRefused, setRefused] = useState(false)
  const fields = generalFieldsOf(channel_type)
  const hasBadWebhook = isApiChat && !normalizePublicHttpsUrl(form.webhook_url)

  function save() {
    setRefused(hasBadWebhook)
    if (hasBadWebhook) return
    void edits.saveInPlace((_, merge) => onUpdate((stored) => toGeneralChanges(merge(generalFormOf(stored)), stored)))
  }

  return (
    <div className="flex flex-col gap-6">
      {channel_type === 'webchat' && <EmbedCode channelId={instance.id} />}
      {isApiChat && <ApiChatIntegrationPanel channelId={instance.id} webhookUrl={String(config?.webhook_url ?? '')} />}
      <IdentitySection instance={instance} edits={edits} />
      {form.purpose === 'customer' && (isApiChat ? <OperatorOnlySection /> : <CareSection edits={edits} />)}
      {fields.length > 0 && (
        <SettingsSection title={t('general.policies')} className="divide-y-0 py-4">
          <ChannelFieldList
            fields={fields}
            channelType={channel_type}
            isEdit
            values={form}
            onChange={(key, value) => setValues({ [key]: value })}
            errors={isRefused && hasBadWebhook ? { webhook_url: t('api-chat:errors.httpsWebhookRequired') } : undefined}
          />
        </SettingsSection>
      )}
      <StickySaveBar label={t('general.saveChanges')} saving={isSaving} onSave={save} />
    </div>
  )
}

interface SectionProps {
  edits: UseFormReturn<GeneralForm>
}

function IdentitySection({ instance, edits }: SectionProps & Pick<ChannelGeneralTabProps, 'instance'>) {
  const { t } = useTexts('channel-detail')
  return (
    <SettingsSection title={t('general.identity')} className="divide-y-0 py-4">
      <div className="grid items-start gap-x-5 gap-y-4 sm:grid-cols-2">
        <Field label={t('general.name')} hint={t('general.nameHint')}>
          {(control) => <Input {...control} readOnly value={instance.name} className="font-mono" />}
        </Field>
        <SelectField
          {...edits.field('purpose')}
          onChange={(purpose) => edits.setValues({ purpose })}
          disabled={instance.channel_type === 'api_chat'}
          label={t('general.purpose')}
          hint={t('general.purposeHint')}
          choices={[
            { value: 'internal', label: t('general.purposeInternal') },
            { value: 'customer', label: t('general.purposeCustomer') },
          ]}
        />
        <Field label={t('general.channelType')}>
          {(control) => <Input {...control} readOnly value={getChannelTypeName(instance.channel_type, t)} />}
        </Field>
        <TextField
          {...edits.field('display_name')}
          label={t('general.displayName')}
          placeholder={t('general.displayNamePlaceholder')}
        />
        <AgentField {...edits.field('agent_id')} label={t('general.agent')} placeholder={t('general.selectAgent')} />
        <TeamField />
      </div>
      <SwitchField {...edits.field('enabled')} label={t('general.enabled')} />
    </SettingsSection>
  )
}

function OperatorOnlySection() {
  const { t } = useTexts('channel-detail')
  return (
    <SettingsSection
      title={
        <span className="flex flex-wrap items-center gap-2">
          {t('care.title')}
          <OperatorOnlyBadge />
        </span>
      }
      description={t('api-chat:operatorOnlyNotice')}
    />
  )
}

function CareSection({ edits }: SectionProps) {
  const { t } = useTexts('channel-detail')
  return (
    <SettingsSection title={t('care.title')} className="divide-y-0 py-2">
      <SwitchField
        {...edits.field('ai_auto_reply')}
        disabled={edits.isSaving}
        label={t('care.aiAutoReply')}
        hint={t('care.aiAutoReplyHint')}
      />
      <div className="grid items-start gap-x-5 gap-y-4 py-2 sm:grid-cols-2">
        <CareNumberField
          edits={edits}
          name="inbound_debounce_seconds"
          label={t('care.debounce')}
          hint={t('care.debounceHint')}
        />
        <CareNumberField
          edits={edits}
          name="max_chat_bubbles"
          label={t('care.maxBubbles')}
          hint={t('care.maxBubblesHint')}
        />
      </div>
    </SettingsSection>
  )
}

/** A number that is moved into its limits when the user leaves the field. */
function CareNumberField({
  edits,
  name,
  ...texts
}: SectionProps & { name: keyof typeof CARE_LIMITS; label: string; hint: string }) {
  const { min, max } = CARE_LIMITS[name]
  const value = edits.values[name]
  return (
    <NumberField
      {...texts}
      min={min}
      max={max}
      value={value}
      onChange={(next) => edits.setValues({ [name]: next })}
      onBlur={() => edits.dirtyFields.includes(name) && edits.setValues({ [name]: clampCareNumber(name, value) })}
    />
  )
}

function EmbedCode({ channelId }: { channelId: string }) {
  const { t } = useTexts('channel-detail')
  const snippet = buildWebchatEmbedSnippet(channelId, window.location.href)
  if (!snippet) return <SettingsSection title={t('webchat.snippet')} description={t('webchat.unavailable')} />
  return (
    <SettingsSection
      title={t('webchat.snippet')}
      action={
        <CopyButton value={snippet} copied={t('webchat.copied')}>
          {t('webchat.copy')}
        </CopyButton>
      }
      className="border-0 bg-transparent px-0"
    >
      <Textarea readOnly rows={3} value={snippet} aria-label={t('webchat.snippet')} className="font-mono text-xs" />
    </SettingsSection>
  )
}
