import { TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'

interface Note {
  title: string
  content: string
}

interface NoteTabProps {
  form: UseFormReturn<Note>
  isUpdate: boolean
  onSubmit: (note: Note) => Promise<unknown>
  onSaved: () => void
  onClose: () => void
}

export function NoteTab({ form, isUpdate, onSubmit, onSaved, onClose }: NoteTabProps) {
  const { t } = useTexts('knowledge')
  const { title, content } = form.values
  return (
    <Form form={form} onSubmit={onSubmit} onSaved={onSaved}>
      <TextField {...form.field('title')} label={t('composer.titleField')} />
      <TextAreaField {...form.field('content')} label={t('composer.content')} rows={12} />
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        disabled={!title.trim() || !content.trim()}
        label={isUpdate ? t('actions.update') : t('actions.add')}
      />
    </Form>
  )
}
