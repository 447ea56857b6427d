import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { HookFormDialog } from '../hook-form-dialog'
import { HookTestDialog } from '../hook-test-dialog'
import type { Hook } from '../use-hooks'
import { useSaveHook } from '../use-save-hook'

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
  deleting: boolean
  onDelete: (hookId: string) => Promise<void>
}

export function HookTaskDialogs({ task, open, close, deleting, onDelete }: HookTaskDialogsProps) {
  const { t } = useTexts('hooks')
  const save = useSaveHook()
  const hook = task?.hook
  const isOpen = (kind: HookTask['kind']) => open && task?.kind === kind

  return (
    <>
      <HookFormDialog
        open={isOpen('create') || isOpen('edit')}
        onOpenChange={close}
        initial={hook}
        onSubmit={(values) => save(values, hook)}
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
