import { Merge } from 'lucide-react'
import { useId } from 'react'
import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import type { Contact } from '@/foundation/people/contact'
import { useTexts } from '@/foundation/texts/use-texts'
import { Label } from '@/foundation/ui/label'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { type MergeContactsRequest, useMergeContacts } from './use-contacts'

interface MergeContactsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  contacts: Contact[]
  onMerged: () => void
}

export function MergeContactsDialog({ open, onOpenChange, ...merge }: MergeContactsDialogProps) {
  const { t } = useTexts('contacts')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      icon={Merge}
      title={t('merge.title')}
      description={t('merge.description')}
    >
      <MergeForm {...merge} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

interface MergeValues {
  into: 'existing' | 'new'
  tenantUserId: string
  displayName: string
  userId: string
}

function MergeForm({
  contacts,
  onMerged,
  onClose,
}: Pick<MergeContactsDialogProps, 'contacts' | 'onMerged'> & { onClose: () => void }) {
  const { t } = useTexts('contacts')
  const merge = useMergeContacts()
  const id = useId()
  const form = useForm<MergeValues>(undefined, { into: 'existing', tenantUserId: '', displayName: '', userId: '' })
  const { into, tenantUserId, userId } = form.values
  const defaultId = contacts[0]?.username || contacts[0]?.sender_id || ''
  const isNew = into === 'new'

  function send({ displayName }: MergeValues) {
    const target: Omit<MergeContactsRequest, 'contact_ids'> = isNew
      ? { create_user: { user_id: userId || defaultId, display_name: displayName || undefined } }
      : { tenant_user_id: tenantUserId }
    return merge.mutateAsync({ contact_ids: contacts.map((contact) => contact.id), ...target } as MergeContactsRequest)
  }

  return (
    <Form
      form={form}
      onSubmit={send}
      onSaved={() => {
        onClose()
        onMerged()
      }}
    >
      <RadioGroup
        aria-label={t('merge.choice')}
        value={into}
        onValueChange={(next) => form.setValue('into', next)}
        className="gap-3"
      >
        <div className="flex items-center gap-2">
          <RadioGroupItem id={`${id}-existing`} value="existing" />
          <Label htmlFor={`${id}-existing`}>{t('merge.linkExisting')}</Label>
        </div>
        {!isNew && (
          <div className="ml-6">
            <UserPickerCombobox
              value={tenantUserId}
              onChange={(value) => form.setValue('tenantUserId', value)}
              source="tenant_user"
              valueMode="uuid"
              placeholder={t('merge.selectUser')}
            />
          </div>
        )}
        <div className="flex items-center gap-2">
          <RadioGroupItem id={`${id}-new`} value="new" />
          <Label htmlFor={`${id}-new`}>{t('merge.createNew')}</Label>
        </div>
        {isNew && (
          <div className="ml-6 flex flex-col gap-4">
            <TextField
              {...form.field('displayName')}
              label={t('merge.displayName')}
              placeholder={t('merge.displayNamePlaceholder')}
            />
            <TextField
              {...form.field('userId')}
              code
              label={t('merge.userId')}
              placeholder={defaultId || t('merge.userIdPlaceholder')}
              hint={!userId && defaultId ? t('merge.defaultUserId', { id: defaultId }) : undefined}
            />
          </div>
        )}
      </RadioGroup>
      <p className="text-muted-foreground text-sm">{t('selected', { count: contacts.length })}</p>
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t('merge.action')}
        disabled={!(isNew ? userId || defaultId : tenantUserId)}
      />
    </Form>
  )
}
