import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { ProductOption, ProductOptionValue } from '../product'
import type { OptionMutations } from './use-option-mutations'

/** What the user is about to do with an option or one of its values. */
export type OptionTask =
  | { kind: 'renameOption' | 'addValue'; option: ProductOption }
  | { kind: 'renameValue' | 'deactivateValue'; option: ProductOption; value: ProductOptionValue }

interface OptionTaskDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  task: OptionTask
  mutations: OptionMutations
}

export function OptionTaskDialog({ task, mutations, ...dialog }: OptionTaskDialogProps) {
  const { t } = useTexts('product-catalog')
  const { updateOption, createOptionValue, updateOptionValue } = mutations
  const { option } = task
  const optionId = option.id

  if (task.kind === 'deactivateValue') {
    const { id, display_value, value, sort_order } = task.value
    const body = { display_value: display_value || value, status: 'inactive', sort_order } as const
    return (
      <ConfirmDialog
        {...dialog}
        title={t('options.deactivateValueTitle')}
        description={t('options.deactivateValueWarning')}
        confirmLabel={t('options.deactivate')}
        variant="destructive"
        onConfirm={() => updateOptionValue.run({ optionId, valueId: id, body })}
      />
    )
  }

  function send(text: string) {
    if (task.kind === 'renameOption') {
      const { status, sort_order } = option
      return updateOption.run({ optionId, body: { label: text, status, sort_order } })
    }
    if (task.kind === 'renameValue') {
      const { id, status, sort_order } = task.value
      return updateOptionValue.run({ optionId, valueId: id, body: { display_value: text, status, sort_order } })
    }
    const body = { value: text, display_value: text, sort_order: option.values.length, status: 'active' } as const
    return createOptionValue.run({ optionId, body })
  }

  const stored = {
    renameOption: option.label,
    renameValue: task.kind === 'renameValue' ? task.value.display_value || task.value.value : '',
    addValue: '',
  }
  return (
    <Dialog {...dialog}>
      <DialogContent className="sm:max-w-md">
        <TextForm
          title={t(`options.renaming.${task.kind}.title`)}
          description={t(`options.renaming.${task.kind}.description`)}
          label={t(`options.renaming.${task.kind}.label`)}
          submitLabel={t(task.kind === 'addValue' ? 'actions.add' : 'actions.save')}
          text={stored[task.kind]}
          onSubmit={send}
          onClose={() => dialog.onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  )
}

interface TextFormProps {
  title: string
  description: string
  label: string
  submitLabel: string
  text: string
  onSubmit: (text: string) => Promise<unknown>
  onClose: () => void
}

function TextForm({ title, description, label, submitLabel, text, onSubmit, onClose }: TextFormProps) {
  const form = useForm(undefined, { text })
  return (
    <Form form={form} onSubmit={(values) => onSubmit(values.text.trim())} onSaved={onClose}>
      <DialogHeader>
        <DialogTitle>{title}</DialogTitle>
        <DialogDescription>{description}</DialogDescription>
      </DialogHeader>
      <TextField {...form.field('text')} label={label} autoFocus />
      <FormFooter isSaving={form.isSaving} disabled={!form.values.text.trim()} onCancel={onClose} label={submitLabel} />
    </Form>
  )
}
