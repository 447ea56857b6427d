import { CheckboxField } from '@/foundation/form/checkbox-field'
import { CommaListField } from '@/foundation/form/comma-list-field'
import { Field, SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { AI_DATA_FIELD_TYPES, type AIDataField } from '../ai-data'
import { toDatasetSlug, toFieldKey } from '../ai-data-display'
import { useAIDataset } from '../use-ai-data'
import type { AIDataMutations } from '../use-ai-data-mutations'
import { fieldToForm, toFieldBody } from './field-form'

interface FieldDialogProps extends Pick<AIDataMutations, 'fieldCreate' | 'fieldUpdate'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  datasetId: string
  /** Undefined for a new field. */
  field?: AIDataField
}

export function FieldDialog({ open, onOpenChange, ...props }: FieldDialogProps) {
  const { t } = useTexts('ai-data')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t(props.field ? 'dialogs.field.editTitle' : 'dialogs.field.title')}
      description={t('dialogs.field.description')}
    >
      {props.field ? (
        <StoredField {...props} field={props.field} onClose={() => onOpenChange(false)} />
      ) : (
        <FieldFormFields {...props} onClose={() => onOpenChange(false)} />
      )}
    </TitledDialog>
  )
}

type FieldFormFieldsProps = Omit<FieldDialogProps, 'open' | 'onOpenChange'> & { onClose: () => void }

function StoredField({ field, ...props }: FieldFormFieldsProps & { field: AIDataField }) {
  return (
    <FreshRecord query={useAIDataset(props.datasetId)}>
      {({ fields }) => <FieldFormFields {...props} field={fields?.find(({ key }) => key === field.key) ?? field} />}
    </FreshRecord>
  )
}

function FieldFormFields({ datasetId: id, field, fieldCreate, fieldUpdate, onClose }: FieldFormFieldsProps) {
  const { t } = useTexts('ai-data')
  const form = useForm(undefined, fieldToForm(field))
  const { name, key, type } = form.values

  function rename(next: string) {
    // The key follows the name until the user edits the key.
    if (!field && (!key || key === keyOf(name))) form.setValue('key', keyOf(next))
    form.setValue('name', next)
  }

  return (
    <Form
      form={form}
      whileSaving={field && 'editable'}
      onSubmit={(values, merge) => {
        if (!field) return fieldCreate.mutateAsync({ id, body: toFieldBody(values) })
        const buildBody = (stored: AIDataField) => toFieldBody(merge(fieldToForm(stored)), stored)
        return fieldUpdate.mutateAsync({ id, key: field.key, buildBody })
      }}
      onSaved={onClose}
      className="flex min-w-0 flex-col gap-4"
    >
      <TextField {...form.field('name')} onChange={rename} label={t('forms.name')} />
      <Field label={t('forms.key')} disabled={!!field}>
        {(control) => (
          <Input
            {...control}
            autoComplete="off"
            spellCheck={false}
            className="font-mono"
            value={key}
            onChange={(event) => form.setValue('key', event.target.value)}
            onBlur={() => form.setValue('key', toFieldKey(key))}
          />
        )}
      </Field>
      <SelectField
        {...form.field('type')}
        onChange={(next) => form.setValue('type', next)}
        label={t('forms.type')}
        choices={AI_DATA_FIELD_TYPES.map((value) => ({ value, label: t(`fieldTypes.${value}`) }))}
      />
      <CommaListField
        {...form.field('options')}
        label={t('forms.enumOptions')}
        placeholder={t('forms.enumOptionsPlaceholder')}
        disabled={type !== 'enum'}
      />
      <TextAreaField {...form.field('description')} label={t('forms.description')} rows={3} />
      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <CheckboxField {...form.field('required')} label={t('schema.required')} />
        <CheckboxField {...form.field('sensitive')} label={t('schema.sensitive')} />
      </div>
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t('actions.saveField')}
        disabled={!name.trim() || !key.trim()}
      />
    </Form>
  )
}

const keyOf = (name: string) => toDatasetSlug(name).replaceAll('-', '_')
