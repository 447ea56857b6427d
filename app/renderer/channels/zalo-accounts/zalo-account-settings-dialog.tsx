import { useId } from 'react'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { EditDialog } from '@/foundation/form/edit-dialog'
import { SelectField, SwitchField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Checkbox } from '@/foundation/ui/checkbox'
import type { ChannelInstance } from '../channel-instance'
import { useChannelDetail, useUpdateChannel } from '../detail/use-channel-detail'
import { type AccountSettings, accountSettingsOf, toAccountChanges } from './account-settings'

interface ZaloAccountSettingsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  account: ChannelInstance
}

/** Edits which agent answers for an account, and the proxy through which it connects to Zalo. */
export function ZaloAccountSettingsDialog({ open, onOpenChange, account }: ZaloAccountSettingsDialogProps) {
  const { t } = useTexts('zalo')
  const { query } = useChannelDetail(account.id)
  return (
    <EditDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('accounts.settings')}
      description={t('accounts.warning')}
      query={query}
    >
      {(stored) => <Settings account={stored} onClose={() => onOpenChange(false)} />}
    </EditDialog>
  )
}

function Settings({ account, onClose }: { account: ChannelInstance; onClose: () => void }) {
  const { t } = useTexts('zalo')
  const form = useForm<AccountSettings>(undefined, accountSettingsOf(account))
  const agentChoices = useAgentChoices()
  const update = useUpdateChannel(account.id)
  const checkbox = useId()
  const { agentId, clearsProxy } = form.values
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) =>
        update.mutateAsync((stored) => toAccountChanges(merge(accountSettingsOf(stored)), stored))
      }
      onSaved={onClose}
    >
      <SelectField
        {...form.field('agentId')}
        label={t('accounts.assistant')}
        hint={t('accounts.careHint')}
        noneLabel={t('accounts.noAssistant')}
        choices={agentChoices}
      />
      {agentId && (
        <SwitchField
          {...form.field('autoReply')}
          label={t('channel-detail:care.aiAutoReply')}
          hint={t('channel-detail:care.aiAutoReplyHint')}
        />
      )}
      <TextField
        {...form.field('proxy')}
        type="password"
        autoComplete="new-password"
        disabled={clearsProxy}
        label={t('accounts.proxy')}
        hint={t('accounts.proxyHint')}
      />
      <label htmlFor={checkbox} className="flex items-center gap-2 text-sm">
        <Checkbox
          id={checkbox}
          checked={clearsProxy}
          onCheckedChange={(ticked) => {
            form.setValue('clearsProxy', ticked)
            form.setValue('proxy', '')
          }}
        />
        {t('accounts.clearProxy')}
      </label>
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('accounts.save')} />
    </Form>
  )
}
