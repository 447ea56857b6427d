import { type ComponentType, type LazyExoticComponent, lazy } from 'react'
import { loadCode } from '../connection/load-code'

export type LazyPage<Props = object> = LazyExoticComponent<ComponentType<Props>> & {
  /** Fetches the code ahead of use, for a link under the pointer. A failure is left to the real use. */
  preload: () => void
}

/**
 * A page whose code is loaded on first use: `lazyWithReload(() => import('@/agents/list/agents-page'), 'AgentsPage')`.
 * After a new release the old files are gone and loading fails, though the server is there. So a failed load is tried
 * once more, then the window is loaded afresh, once per address; only after that does the error show.
 */
export function lazyWithReload<Name extends string, Props = object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
): LazyPage<Props> {
  const page = lazy(async () => {
    const mark = `tavelmir:reloaded:${location.pathname}:${name}`
    const module = await loadCode(load).catch((failure: unknown) => {
      if (sessionStorage.getItem(mark)) throw failure
      sessionStorage.setItem(mark, 'yes')
      location.reload()
      return new Promise<never>(() => {})
    })
    // The next release may need it again.
    sessionStorage.removeItem(mark)
    return { default: module[name] as ComponentType<Props> }
  })
  return Object.assign(page, { preload: () => void load().catch(() => {}) })
}
