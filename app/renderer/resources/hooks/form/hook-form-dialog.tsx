import { useState } from 'react'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { lazyPart } from '@/foundation/screens/lazy-part'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { type Hook, useHooks } from '../use-hooks'
import type { HookValuesOver } from '../use-save-hook'

export interface HookFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Gets what was typed and checked, for `useSaveHook`. The dialog closes when it settles and stays open when it rejects. */
  onSubmit: (valuesOver: HookValuesOver) => Promise<void>
  /** The stored hook to edit, or presets for a new one (without an `id`). Read once, when the dialog opens. */
  initial?: Partial<Hook>
}

/** The form and its checks load with the first opening. */
const HookForm = lazyPart(() => import('./hook-form'), 'HookForm', <FormSkeleton fields={8} />)

/** Creates or edits one hook. */
export function HookFormDialog({ open, onOpenChange, onSubmit, initial }: HookFormDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-3xl">
        <HookWindow initial={initial} onSubmit={onSubmit} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

interface HookWindowProps extends Pick<HookFormDialogProps, 'initial' | 'onSubmit'> {
  onClose: () => void
}

function HookWindow({ initial, ...rest }: HookWindowProps) {
  const { t } = useTexts('hooks')
  // Callers hand over fresh presets with every render and forget the hook on closing.
  const [hook] = useState(initial)
  return (
    <>
      <DialogHeader>
        <DialogTitle>{hook?.id ? t('form.title_edit') : t('form.title_create')}</DialogTitle>
      </DialogHeader>
      {hook?.id ? <StoredHookForm hook={hook} {...rest} /> : <HookForm hook={hook} {...rest} />}
    </>
  )
}

function StoredHookForm({ hook, ...rest }: Omit<HookWindowProps, 'initial'> & { hook: Partial<Hook> }) {
  return (
    <FreshRecord query={useHooks()}>
      {(hooks) => <HookForm hook={hooks.find(({ id }) => id === hook.id) ?? hook} {...rest} />}
    </FreshRecord>
  )
}
