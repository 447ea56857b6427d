import { Layers, Plus } from 'lucide-react'
import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { Product } from '../product'
import { EMPTY_OPTION, hasInput, type NewOption, toOptionBody, withKind } from './new-option'
import { NewOptionForm } from './new-option-form'
import { OptionCard } from './option-card'
import { type OptionTask, OptionTaskDialog } from './option-task-dialog'
import { useOptionMutations } from './use-option-mutations'

/** Edits the options of a product, such as colour and size. Its variants combine their values. */
export function ProductOptionsEditor({ product }: { product: Product }) {
  const { t, language } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const mutations = useOptionMutations(product.id)
  const isSaving = Object.values(mutations).some(({ isPending }) => isPending)
  const task = useDialog<OptionTask>()
  const [isAdding, setAdding] = useState<boolean>()
  // Kept while the form is closed.
  const [newOption, setNewOption] = useState(EMPTY_OPTION)
  useUnsavedWarning(hasInput(newOption))

  function openForm() {
    setAdding(true)
    if (!newOption.label) setNewOption(withKind(newOption, newOption.kind, language))
  }

  /** Errors are shown in a toast, and the form stays open. */
  async function add(option: NewOption) {
    const isAdded = await mutations.createOption.mutateAsync(toOptionBody(option, product.options.length)).then(
      () => true,
      () => false,
    )
    if (!isAdded) return
    // Edits that were made during the request belong to the next option.
    setNewOption((current) => (current === newOption ? { ...EMPTY_OPTION, kind: option.kind } : current))
    setAdding(false)
  }

  return (
    <Card>
      <CardHeader className="flex-row flex-wrap items-start justify-between gap-x-4 gap-y-2">
        <div className="min-w-0 flex-1 basis-60">
          <CardTitle>{t('options.title')}</CardTitle>
          <CardDescription>{t('options.description')}</CardDescription>
        </div>
        {canWrite && !isAdding && (
          // After the form is closed, the focus returns to this button.
          <Button type="button" variant="outline" autoFocus={isAdding === false} onClick={openForm}>
            <Plus />
            {t('options.addOption')}
          </Button>
        )}
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        {isAdding && (
          <NewOptionForm
            option={newOption}
            onChange={(changes) => setNewOption((current) => ({ ...current, ...changes }))}
            isSaving={isSaving}
            onAdd={add}
            onClose={() => setAdding(false)}
          />
        )}
        {product.options.length > 0 ? (
          <ul className="grid gap-3 sm:grid-cols-2">
            {product.options.map((option) => (
              <OptionCard key={option.id} option={option} onStart={task.open} />
            ))}
          </ul>
        ) : (
          <p className="flex flex-col items-center gap-2 py-6 text-center text-muted-foreground text-sm">
            <Layers aria-hidden className="size-5" />
            {t('options.empty')}
          </p>
        )}
      </CardContent>
      {task.subject && (
        <OptionTaskDialog
          key={task.opening}
          {...task.dialog}
          productId={product.id}
          task={task.subject}
          mutations={mutations}
        />
      )}
    </Card>
  )
}
