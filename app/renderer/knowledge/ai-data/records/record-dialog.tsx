import { z } from 'zod'
import { getOwn } from '@/foundation/data/is-equal'
import { DateField } from '@/foundation/form/date-field'
import { SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { NumberField } from '@/foundation/form/number-field'
import { type FieldBinding, useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { AIDataField, AIDataRecord, AIDataset } from '../ai-data'
import { useLatestRecord } from '../use-ai-data'
import type { AIDataMutations } from '../use-ai-data-mutations'
import { numberOf, type RecordFormValues, toPayload, toRecordFormValues } from './record-values'

interface RecordDialogProps extends Pick<AIDataMutations, 'recordCreate' | 'recordUpdate'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The dataset as it was when the dialog opened, so that the fields don't change while the user fills them in. */
  dataset: AIDataset
  /** Undefined for a new record. */
  record?: AIDataRecord
}

export function RecordDialog({ open, onOpenChange, ...props }: RecordDialogProps) {
  const { t } = useTexts('ai-data')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="xl"
      title={t(props.record ? 'dialogs.record.editTitle' : 'dialogs.record.createTitle')}
      description={t('dialogs.record.description')}
    >
      <RecordForm {...props} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

type RecordFormProps = Omit<RecordDialogProps, 'open' | 'onOpenChange'> & { onClose: () => void }

function RecordForm({ dataset, record: opened, recordCreate, recordUpdate, onClose }: RecordFormProps) {
  const { t } = useTexts('ai-data')
  const fields = (dataset.fields ?? []).filter(({ archived }) => !archived)
  const record = useLatestRecord(dataset.id, opened)
  const stored = toRecordFormValues(dataset, record)
  const form = useForm<RecordFormValues>(createSchema(fields, stored), stored)

  function save(values: RecordFormValues, merge: (stored: RecordFormValues) => RecordFormValues) {
    const datasetId = dataset.id
    if (!record) return recordCreate.mutateAsync({ datasetId, payload: toPayload(fields, values) })
    const buildPayload = (latest: AIDataRecord) => toPayload(fields, merge(toRecordFormValues(dataset, latest)), latest)
    return recordUpdate.mutateAsync({ datasetId, record, buildPayload })
  }

  return (
    <Form form={form} whileSaving={record && 'editable'} onSubmit={save} onSaved={onClose}>
      {fields.map((field) => (
        <RecordField
          key={field.key}
          field={field}
          stored={getOwn(stored, field.key) ?? ''}
          binding={form.field(field.key)}
        />
      ))}
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t(record ? 'actions.saveRecord' : 'actions.createRecord')}
      />
    </Form>
  )
}

/** Only rejects invalid JSON and ambiguous numbers. The server validates the rest. */
function createSchema(fields: AIDataField[], stored: RecordFormValues) {
  return z.record(z.string(), z.string()).superRefine((values, context) => {
    for (const { key, type } of fields) {
      const text = getOwn(values, key) ?? ''
      const isWrong = (type === 'json' && !isJson(text)) || (type === 'number' && Number.isNaN(numberOf(text)))
      if (text.trim() === '' || text === getOwn(stored, key) || !isWrong) continue
      const message = translator.t(type === 'json' ? 'ai-data:forms.invalidJson' : 'common:invalid.number')
      context.addIssue({ code: 'custom', path: [key], message })
    }
  })
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

interface RecordFieldProps {
  field: AIDataField
  /** The stored value as text. */
  stored: string
  binding: FieldBinding<string>
}

function RecordField({ field, stored, binding }: RecordFieldProps) {
  const { t } = useTexts('ai-data')
  const { name: label, type, options } = field
  switch (type) {
    case 'long_text':
      return <TextAreaField {...binding} label={label} rows={4} />
    case 'json':
      return <TextAreaField {...binding} label={label} rows={6} code />
    case 'boolean':
    case 'enum': {
      // An unknown stored value is offered, too, so that the user can keep it.
      const choices = [...(type === 'enum' ? (options ?? []) : ['true', 'false']), stored]
      return (
        <SelectField
          {...binding}
          label={label}
          noneLabel={t('forms.emptyValue')}
          placeholder={t('forms.emptyValue')}
          choices={[...new Set(choices)].filter((choice) => choice !== '')}
        />
      )
    }
    case 'number':
      if (Number.isNaN(Number(stored))) return <TextField {...binding} label={label} />
      return (
        <NumberField
          {...binding}
          label={label}
          step="any"
          value={binding.value === '' ? undefined : Number(binding.value)}
          onChange={(value) => binding.onChange(value === undefined ? '' : String(value))}
        />
      )
    case 'date':
    case 'datetime': {
      // Date inputs are empty for values in another format, such as a time with a time zone.
      const isReadable = stored === '' || (type === 'date' ? DATE : DATETIME).test(stored)
      if (!isReadable) return <TextField {...binding} label={label} />
      return <DateField {...binding} label={label} type={type === 'date' ? 'date' : 'datetime-local'} />
    }
    default:
      return <TextField {...binding} label={label} type={type === 'url' || type === 'email' ? type : undefined} />
  }
}

const DATE = /^\d{4}-\d{2}-\d{2}$/
const DATETIME = /^\d{4}-\d{2}-\d{2}[T ]\d{2}:\d{2}(:\d{2}(\.\d{1,3})?)?$/
