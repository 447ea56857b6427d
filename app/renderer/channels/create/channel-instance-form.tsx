import { useState } from 'react'
import { AgentField } from '@/agents/agent-field'
import { Field, SwitchField, TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Input } from '@/foundation/ui/input'
import { CHANNEL_CONFIG_FIELDS } from '../fields/channel-fields'
import { TeamField } from '../fields/team-field'
import { GroupOverridesEditor } from '../groups/group-overrides-editor'
import type { Overrides } from '../groups/override-list'
import { cleanKey, keyOf } from './channel-draft'
import { missingFields } from './channel-draft-schema'
import { CHANNEL_WIZARDS } from './channel-wizards'
import { ConfigFields, type DraftProps } from './draft-fields'
import { PlatformConnection } from './platform-connection'
import type { useMetaVerification } from './use-meta-verification'

interface ChannelInstanceFormProps extends DraftProps {
  verification: ReturnType<typeof useMetaVerification>
}

/** The form of a new channel: its agent and name, its connection to the platform, and its settings. */
export function ChannelInstanceForm({ form, verification }: ChannelInstanceFormProps) {
  const { t } = useTexts('channel-create')
  return (
    <>
      <section className="flex flex-col gap-4">
        <h3 className="font-semibold text-base">{t('form.teamSection')}</h3>
        <div className="grid items-start gap-x-5 gap-y-4 sm:grid-cols-2">
          <TeamField />
          <AgentField
            {...form.field('agentId')}
            required
            label={t('form.agent')}
            hint={t('form.agentHint')}
            placeholder={t('form.selectAgent')}
          />
        </div>
        <NameFields form={form} />
      </section>
      <section className="flex flex-col gap-4">
        <h3 className="font-semibold text-base">{t('form.platformSection')}</h3>
        <PlatformConnection form={form} verification={verification} />
      </section>
      <AdvancedSettings form={form} />
      <SwitchField {...form.field('enabled')} label={t('form.enabled')} className="border-border border-t" />
      <MissingFields form={form} />
    </>
  )
}

/** The key is derived from the name until the user types one. */
function NameFields({ form }: DraftProps) {
  const { t } = useTexts('channel-create')
  const [isOpen, setOpen] = useState(false)
  const { error } = form.field('typedName')
  // The first letter fixes the error, but the field has to stay open for the rest of the key.
  if (error && !isOpen) setOpen(true)
  const key = keyOf(form.values)
  return (
    <>
      <TextField
        {...form.field('displayName')}
        autoFocus
        required
        label={t('form.displayName')}
        hint={t('form.displayNameHint')}
        placeholder={t('form.displayNamePlaceholder')}
      />
      <div className="-mt-2 flex flex-wrap items-center gap-2 text-muted-foreground text-xs">
        <Button type="button" variant="link" size="xs" className="px-0" onClick={() => setOpen(!isOpen)}>
          {t(isOpen ? 'form.hideSlug' : 'form.customSlug')}
        </Button>
        {!isOpen && key && <span>slug: {key}</span>}
      </div>
      {isOpen && (
        <Field required label={t('form.key')} hint={t('form.keyHint')} error={error}>
          {(control) => (
            <Input
              {...control}
              value={key}
              placeholder={t('form.keyPlaceholder')}
              autoComplete="off"
              spellCheck={false}
              autoCapitalize="none"
              className="font-mono"
              onChange={({ target }) => form.setValue('typedName', target.value)}
              onBlur={() => form.setValue('typedName', cleanKey(form.getValues()))}
            />
          )}
        </Field>
      )}
    </>
  )
}

/** The optional settings. */
function AdvancedSettings({ form }: DraftProps) {
  const { t } = useTexts('channel-create')
  const { channelType, config } = form.values
  const hidden = CHANNEL_WIZARDS[channelType]?.hiddenFields ?? []
  const fields = (CHANNEL_CONFIG_FIELDS[channelType] ?? []).filter(
    ({ key, required }) => !required && !hidden.includes(key),
  )
  if (fields.length === 0) return null
  return (
    <Disclosure label={t('form.advancedSettings')} className="border-border border-t pt-3">
      <div className="flex flex-col gap-5">
        <ConfigFields form={form} fields={fields.filter(({ advanced }) => !advanced)} />
        <ConfigFields form={form} fields={fields.filter(({ advanced }) => advanced)} />
        {channelType === 'telegram' && (
          <GroupOverridesEditor
            groups={(config.groups as Overrides | undefined) ?? {}}
            onChange={(groups) =>
              form.setValue('config', { ...config, groups: Object.keys(groups).length ? groups : undefined })
            }
          />
        )}
      </div>
    </Disclosure>
  )
}

/** Lists the missing fields below the form, because the fields themselves may be scrolled out of view. */
function MissingFields({ form }: DraftProps) {
  const { t, tOr } = useTexts('channel-create')
  const { channelType } = form.values
  const missing = form.showsErrors ? missingFields(form.values) : []
  if (!missing.length) return null
  const labels = missing.map(({ key }) => tOr(`channel-fields:${channelType}.${key}.label`, key))
  return (
    <p role="alert" className="text-danger text-sm">
      {t('errors.requiredFields', { fields: labels.join(', ') })}
    </p>
  )
}
