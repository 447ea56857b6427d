import { useState } from 'react'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { lazyComponent } from '@/foundation/screens/lazy-component'
import { useTexts } from '@/foundation/texts/use-texts'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { type Hook, useHooks } from '../use-hooks'
import type { BuildHookValues } from '../use-save-hook'

interface HookFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * Gets the validated values, for `useSaveHook`. The dialog closes when the promise resolves, and stays open when it
   * rejects.
   */
  onSubmit: (buildValues: BuildHookValues) => Promise<void>
  /** The stored hook to edit, or presets for a new one (without an `id`). It is only read when the dialog opens. */
  initial?: Partial<Hook>
}

const HookForm = lazyComponent(() => import('./hook-form'), 'HookForm', <FormSkeleton fields={8} />)

/** Creates or edits one hook. */
export function HookFormDialog({ open, onOpenChange, onSubmit, initial }: HookFormDialogProps) {
  const { t } = useTexts('hooks')
  // Callers pass a new object with every render.
  const [hook] = useState(initial)
  const form = { onSubmit, onClose: () => onOpenChange(false) }
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      title={t(hook?.id ? 'form.title_edit' : 'form.title_create')}
    >
      {hook?.id ? <StoredHookForm hook={hook} {...form} /> : <HookForm hook={hook} {...form} />}
    </TitledDialog>
  )
}

interface StoredHookFormProps extends Pick<HookFormDialogProps, 'onSubmit'> {
  hook: Partial<Hook>
  onClose: () => void
}

function StoredHookForm({ hook, ...rest }: StoredHookFormProps) {
  return (
    <FreshRecord query={useHooks()}>
      {(hooks) => <HookForm hook={hooks.find(({ id }) => id === hook.id) ?? hook} {...rest} />}
    </FreshRecord>
  )
}
