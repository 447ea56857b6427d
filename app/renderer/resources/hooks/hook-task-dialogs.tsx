import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { HookFormDialog } from './form/hook-form-dialog'
import type { HookFormValues } from './hook-form-values'
import { HookTestDialog } from './test/hook-test-dialog'
import type { Hook } from './use-hooks'

/** What the user is about to do in a dialog. */
export type HookTask = { kind: 'create'; hook?: undefined } | { kind: 'edit' | 'delete' | 'test'; hook: Hook }

/** The task outlives its dialog's closing, so that the window doesn't change while it fades out. */
export function useHookTask() {
  const [task, setTask] = useState<HookTask>()
  const [open, setOpen] = useState(false)
  return {
    task,
    open,
    start(next: HookTask) {
      setTask(next)
      setOpen(true)
    },
    close: () => setOpen(false),
  }
}

interface HookTaskDialogsProps extends Pick<ReturnType<typeof useHookTask>, 'task' | 'open' | 'close'> {
  /** What a new hook starts with. */
  presets?: Partial<Hook>
  /** As `useSaveHook` does it: rejects when nothing was saved. */
  onSave: (values: HookFormValues, stored?: Hook) => Promise<void>
  deleting: boolean
  onDelete: (hookId: string) => Promise<void>
}

/** The windows in which hooks are created, edited, deleted and tried, for every screen that lists them. */
export function HookTaskDialogs({ task, open, close, presets, onSave, deleting, onDelete }: HookTaskDialogsProps) {
  const { t } = useTexts('hooks')
  const hook = task?.hook
  const isOpen = (kind: HookTask['kind']) => open && task?.kind === kind

  return (
    <>
      <HookFormDialog
        open={isOpen('create') || isOpen('edit')}
        onOpenChange={close}
        initial={hook ?? presets}
        onSubmit={(values) => onSave(values, hook)}
      />
      <ConfirmDialog
        open={isOpen('delete')}
        onOpenChange={close}
        title={t('actions.delete')}
        description={t('deleteConfirm', { event: hook?.event })}
        confirmLabel={t('actions.delete')}
        variant="destructive"
        loading={deleting}
        // A refusal has been told by a toast; the question stays open.
        onConfirm={() => hook && onDelete(hook.id).catch(() => {})}
      />
      <HookTestDialog open={isOpen('test')} onOpenChange={close} hook={hook} />
    </>
  )
}
