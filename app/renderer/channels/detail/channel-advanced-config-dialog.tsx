import { Save, Settings } from 'lucide-react'
import { Suspense } from 'react'
import { z } from 'zod'
import { EditDialog } from '@/foundation/form/edit-dialog'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { rejectNaN } from '@/foundation/form/invalid-input'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { DialogFooter } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import type { ChannelInstance } from '../channel-instance'
import { normalizePublicHttpsUrl } from '../endpoints/public-https-url'
import { ZaloBotWebhookInfo } from '../endpoints/webhook-panels'
import { withZaloBotWebhook } from '../endpoints/zalo-bot-webhook'
import { ChannelFieldList } from '../fields/channel-field-list'
import { type FieldValues, shownValues } from '../fields/channel-field-schema'
import { readConfig, writeConfig } from '../fields/config-values'
import { ZaloContactsPicker } from '../zalo/zalo-contacts-picker'
import { groupAdvancedConfigFields } from './advanced-config'
import { type UpdateChannel, useChannelDetail } from './use-channel-detail'

interface ChannelAdvancedConfigDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  instance: ChannelInstance
  onUpdate: UpdateChannel
}

/** Edits the channel's further settings, in groups. */
export function ChannelAdvancedConfigDialog(props: ChannelAdvancedConfigDialogProps) {
  const { open, onOpenChange, instance: shown, onUpdate } = props
  const { t } = useTexts('channel-detail')
  const { query } = useChannelDetail(shown.id)
  return (
    <EditDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      icon={Settings}
      title={t('config.title')}
      query={query}
    >
      {(instance) => (
        <Suspense fallback={<Skeleton className="h-96" />}>
          <AdvancedConfig instance={instance} onUpdate={onUpdate} onClose={() => onOpenChange(false)} />
        </Suspense>
      )}
    </EditDialog>
  )
}

interface AdvancedConfigProps extends Pick<ChannelAdvancedConfigDialogProps, 'instance' | 'onUpdate'> {
  onClose: () => void
}

function AdvancedConfig({ instance, onUpdate, onClose }: AdvancedConfigProps) {
  const { t } = useTexts('channel-detail')
  const { id, channel_type, config } = instance
  const groups = groupAdvancedConfigFields(channel_type)
  const allFields = groups.flatMap(([, fields]) => fields)
  const rules = z.custom<FieldValues>().superRefine((typed, issues) => {
    rejectNaN(shownValues(allFields, typed, config ?? {}), issues)
    if (channel_type === 'api_chat' && !normalizePublicHttpsUrl(typed.webhook_url))
      issues.addIssue({
        code: 'custom',
        path: ['webhook_url'],
        message: translator.t('api-chat:errors.httpsWebhookRequired'),
      })
  })
  const form = useForm(rules, readConfig(config, allFields))
  const { values, setValues, isSaving } = form
  const webhookError = form.getError('webhook_url')

  function configOf(stored: ChannelInstance['config'], fieldValues: FieldValues) {
    const written = writeConfig(stored, fieldValues)
    if (channel_type === 'api_chat') return { ...written, webhook_url: normalizePublicHttpsUrl(written.webhook_url) }
    return channel_type === 'zalo_bot' ? withZaloBotWebhook(written) : written
  }

  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) =>
        onUpdate(({ config: stored }) => ({ config: configOf(stored, merge(readConfig(stored, allFields))) }))
      }
      onSaved={onClose}
    >
      <div className="flex flex-col gap-8">
        {channel_type === 'zalo_bot' && <ZaloBotWebhookInfo />}
        {groups.length === 0 && <p className="text-muted-foreground text-sm">{t('config.noSchema')}</p>}
        {groups.map(([group, fields]) => (
          <section key={group} className="flex flex-col gap-4">
            <ConfigGroupHeader title={t(`config.${group}`)} description={t(`config.${group}Desc`)} />
            {group === 'access' && channel_type === 'zalo_personal' ? (
              <ZaloContactsPicker
                instanceId={id}
                isSignedIn={instance.has_credentials}
                value={(values.allow_from as string[] | undefined) ?? []}
                onChange={(allow_from) => setValues({ allow_from })}
              />
            ) : (
              <ChannelFieldList
                fields={fields}
                channelType={channel_type}
                isEdit
                values={values}
                contextValues={config ?? {}}
                onChange={(key, value) => setValues({ [key]: value })}
                errors={webhookError ? { webhook_url: webhookError } : undefined}
              />
            )}
          </section>
        ))}
      </div>
      <DialogFooter>
        <EditedWhileSavingNotice />
        <Button type="button" variant="outline" disabled={isSaving} onClick={onClose}>
          {t('common:cancel')}
        </Button>
        <Button type="submit" loading={isSaving}>
          <Save />
          {isSaving ? t('common:saving') : t('config.save')}
        </Button>
      </DialogFooter>
    </Form>
  )
}
