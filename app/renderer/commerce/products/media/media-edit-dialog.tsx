import { SelectField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { MEDIA_ROLES, type ProductMedia } from '../product'
import type { MediaMutations, PhotoFields } from './use-media-mutations'

interface MediaEditDialogProps extends MediaFormProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function MediaEditDialog({ open, onOpenChange, ...form }: Omit<MediaEditDialogProps, 'onClose'>) {
  const { t } = useTexts('product-catalog')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('media.editTitle')}
      description={t('media.editDescription')}
    >
      <MediaForm {...form} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

interface MediaFormProps extends Pick<MediaMutations, 'updateMedia'> {
  /** The latest version of the photo, which may contain changes by other users. */
  photo: ProductMedia
  onClose: () => void
}

function fieldsOf({ alt_text = '', role, delivery_policy, status, sort_order }: ProductMedia): PhotoFields {
  return { alt_text, role, delivery_policy, status, sort_order }
}

function MediaForm({ photo, updateMedia, onClose }: MediaFormProps) {
  const { t } = useTexts('product-catalog')
  const form = useForm<PhotoFields>(undefined, fieldsOf(photo))
  // An empty position counts as 0.
  const { sort_order = 0 } = form.values

  const save = (_: PhotoFields, merge: (stored: PhotoFields) => PhotoFields) =>
    updateMedia.mutateAsync({
      photo,
      buildFields: (stored) => {
        const fields = merge(fieldsOf(stored))
        return { ...fields, sort_order: fields.sort_order ?? 0 }
      },
    })

  return (
    <Form form={form} whileSaving="editable" onSubmit={save} onSaved={onClose}>
      <SelectField
        {...form.field('role')}
        label={t('media.rolesLabel')}
        choices={MEDIA_ROLES.map((value) => ({ value, label: t(`media.roles.${value}`) }))}
      />
      <TextField {...form.field('alt_text')} label={t('media.altLabel')} maxLength={500} />
      <SelectField
        {...form.field('delivery_policy')}
        label={t('media.policyLabel')}
        choices={[
          { value: 'external_allowed', label: t('media.policyExternal') },
          { value: 'internal_only', label: t('media.policyInternal') },
        ]}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField
          {...form.field('status')}
          label={t('table.status')}
          choices={(['active', 'inactive'] as const).map((value) => ({ value, label: t(`status.${value}`) }))}
        />
        <NumberField {...form.field('sort_order')} label={t('media.orderLabel')} min={0} />
      </div>
      <FormFooter
        isSaving={form.isSaving}
        disabled={!(sort_order >= 0)}
        onCancel={onClose}
        label={t('overview.saveChanges')}
      />
    </Form>
  )
}
