import { useNavigate, useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { HookTaskDialogs, useHookTask } from '../hook-task-dialogs'
import { useDeleteHook, useHooks } from '../use-hooks'
import { useSaveHook } from '../use-save-hook'
import { HookDetail, MissingHook } from './hook-detail'
import { HookList } from './hook-list'

/** The list of the workspace's hooks, or the hook in the URL. */
export function HooksPage() {
  const { id } = useParams()
  const navigate = useNavigate()
  const query = useHooks()
  const remove = useDeleteHook()
  const task = useHookTask()
  const save = useSaveHook()
  const hook = id ? query.data?.find((one) => one.id === id) : undefined

  async function removeHook(hookId: string) {
    await remove.mutateAsync(hookId)
    if (id) navigate(ROUTES.HOOKS)
  }

  return (
    <>
      {hook && <HookDetail key={hook.id} hook={hook} onStart={task.open} />}
      {/* A deleted hook disappears from the list a moment before the screen navigates back. */}
      {id && query.data && !hook && !remove.isPending && <MissingHook />}
      {!(id && query.data) && <HookList query={query} onStart={task.open} />}
      <HookTaskDialogs task={task} onSave={save} onDelete={removeHook} />
    </>
  )
}
