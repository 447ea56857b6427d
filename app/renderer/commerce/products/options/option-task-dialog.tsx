import { EditDialog } from '@/foundation/form/edit-dialog'
import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import type { Product, ProductOption, ProductOptionValue } from '../product'
import { useProduct } from '../use-products'
import type { OptionMutations } from './use-option-mutations'

/** The action that the dialog was opened for. */
export type OptionTask =
  | { kind: 'renameOption' | 'addValue'; option: ProductOption }
  | { kind: 'renameValue'; option: ProductOption; value: ProductOptionValue }
  | { kind: 'deactivateValue'; option: ProductOption; value: ProductOptionValue }

interface OptionTaskDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  productId: string
  task: OptionTask
  mutations: OptionMutations
}

export function OptionTaskDialog({ productId, task, mutations, ...dialog }: OptionTaskDialogProps) {
  const { t } = useTexts('product-catalog')
  const query = useProduct(productId)

  if (task.kind === 'deactivateValue') {
    return (
      <ConfirmDialog
        {...dialog}
        title={t('options.deactivateValueTitle')}
        description={t('options.deactivateValueWarning')}
        confirmLabel={t('options.deactivate')}
        variant="destructive"
        onConfirm={() =>
          mutations.updateOptionValue.mutateAsync({
            optionId: task.option.id,
            valueId: task.value.id,
            changes: { status: 'inactive' },
          })
        }
      />
    )
  }

  return (
    <EditDialog
      {...dialog}
      size="md"
      title={t(`options.renaming.${task.kind}.title`)}
      description={t(`options.renaming.${task.kind}.description`)}
      query={query}
    >
      {(product) => (
        <TextForm task={latestOf(task, product)} mutations={mutations} onClose={() => dialog.onOpenChange(false)} />
      )}
    </EditDialog>
  )
}

/** Replaces the option and the value of a task by their latest versions. */
function latestOf<Task extends OptionTask>(task: Task, product: Product): Task {
  const option = product.options.find(({ id }) => id === task.option.id) ?? task.option
  if (!('value' in task)) return { ...task, option }
  return { ...task, option, value: option.values.find(({ id }) => id === task.value.id) ?? task.value }
}

interface TextFormProps {
  task: Exclude<OptionTask, { kind: 'deactivateValue' }>
  mutations: OptionMutations
  onClose: () => void
}

function TextForm({ task, mutations, onClose }: TextFormProps) {
  const { t } = useTexts('product-catalog')
  const { option } = task
  const optionId = option.id
  const stored = {
    renameOption: option.label,
    renameValue: task.kind === 'renameValue' ? task.value.display_value || task.value.value : '',
    addValue: '',
  }
  const form = useForm(undefined, { text: stored[task.kind] })

  function send(text: string) {
    if (task.kind === 'renameOption') return mutations.updateOption.mutateAsync({ optionId, label: text })
    if (task.kind === 'renameValue')
      return mutations.updateOptionValue.mutateAsync({
        optionId,
        valueId: task.value.id,
        changes: { display_value: text },
      })
    const body = { value: text, display_value: text, sort_order: option.values.length, status: 'active' } as const
    return mutations.createOptionValue.mutateAsync({ optionId, body })
  }

  return (
    <Form
      form={form}
      whileSaving={task.kind === 'addValue' ? undefined : 'editable'}
      onSubmit={({ text }) => send(text.trim())}
      onSaved={onClose}
    >
      <TextField {...form.field('text')} label={t(`options.renaming.${task.kind}.label`)} />
      <FormFooter
        isSaving={form.isSaving}
        disabled={!form.values.text.trim()}
        onCancel={onClose}
        label={t(task.kind === 'addValue' ? 'actions.add' : 'actions.save')}
      />
    </Form>
  )
}
