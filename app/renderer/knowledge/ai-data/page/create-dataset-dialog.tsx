import { useState } from 'react'
import { Field, TextAreaField, TextField } from '@/foundation/form/fields'
import { FormFooter } from '@/foundation/form/form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { toDatasetSlug } from '../ai-data-display'
import type { AIDataMutations } from '../use-ai-data-mutations'

interface CreateDatasetDialogProps extends Pick<AIDataMutations, 'datasetCreate'> {
  open: boolean
  onOpenChange: (open: boolean) => void
}

const EMPTY = { name: '', slug: '', description: '' }

/** Closing the dialog keeps the input until the dataset has been created. */
export function CreateDatasetDialog({ open, onOpenChange, datasetCreate }: CreateDatasetDialogProps) {
  const { t } = useTexts('ai-data')
  const [form, setForm] = useState(EMPTY)
  const { name, slug, description } = form
  useUnsavedWarning(open && form !== EMPTY, { keepsValuesOnClose: true, isSaving: datasetCreate.isPending })
  const canSave = name.trim() !== '' && slug.trim() !== ''
  const change = (changes: Partial<typeof EMPTY>) => setForm((current) => ({ ...current, ...changes }))

  async function create() {
    const body = {
      slug: toDatasetSlug(slug) || toDatasetSlug(name),
      name: name.trim(),
      description: description.trim(),
    }
    const isCreated = await datasetCreate.mutateAsync({ ...body, fields: [], primary_key: [] }).then(
      () => true,
      () => false,
    )
    if (!isCreated) return
    setForm(EMPTY)
    onOpenChange(false)
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      saving={datasetCreate.isPending}
      title={t('dialogs.dataset.title')}
      description={t('dialogs.dataset.description')}
    >
      <form
        className="contents"
        onSubmit={(event) => {
          event.preventDefault()
          if (canSave && !datasetCreate.isPending) void create()
        }}
      >
        <TextField
          label={t('forms.name')}
          value={name}
          // The slug follows the name until the user edits the slug.
          onChange={(next) =>
            change({ name: next, slug: !slug || slug === toDatasetSlug(name) ? toDatasetSlug(next) : slug })
          }
        />
        <Field label={t('forms.slug')}>
          {(control) => (
            <Input
              {...control}
              autoComplete="off"
              spellCheck={false}
              className="font-mono"
              value={slug}
              onChange={(event) => change({ slug: event.target.value })}
              onBlur={() => change({ slug: toDatasetSlug(slug) })}
            />
          )}
        </Field>
        <TextAreaField
          label={t('forms.description')}
          rows={4}
          value={description}
          onChange={(next) => change({ description: next })}
        />
        <FormFooter
          isSaving={datasetCreate.isPending}
          onCancel={() => onOpenChange(false)}
          label={t('actions.createDataset')}
          disabled={!canSave}
        />
      </form>
    </TitledDialog>
  )
}
