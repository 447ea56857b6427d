import { type ComponentType, type LazyExoticComponent, lazy } from 'react'
import { importChunk, importWithRetry } from '../connection/import-with-retry'
import { safeSessionStorage } from '../session/safe-storage'
import { translator } from '../texts/translator'

export type LazyPage<Props = object> = LazyExoticComponent<ComponentType<Props>> & {
  /**
   * Loads the code early, for example when the pointer is over a link. Errors are ignored: the page itself loads again.
   */
  preload: () => Promise<void>
}

/**
 * A page whose code is loaded on first use: `lazyWithReload(() => import('@/agents/list/agents-page'), 'AgentsPage')`.
 * After a new release the old files no longer exist, and loading fails. Then the browser reloads the page, once per
 * path. Only if loading still fails is the error shown.
 */
export function lazyWithReload<Name extends string, Props = object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
): LazyPage<Props> {
  let loaded: { default: ComponentType<Props> } | undefined
  const loadPage = async () => {
    const reloadKey = `tavelmir:reloaded:${location.pathname}:${name}`
    const texts = translator.load()
    const module = await importWithRetry(load).catch((failure: unknown) => {
      if (safeSessionStorage.getItem(reloadKey)) throw failure
      safeSessionStorage.setItem(reloadKey, 'yes')
      // Without session storage the page would reload endlessly.
      if (!safeSessionStorage.getItem(reloadKey)) throw failure
      location.reload()
      return new Promise<never>(() => {})
    })
    // The next release may need another reload.
    safeSessionStorage.removeItem(reloadKey)
    await texts
    return { default: module[name] as ComponentType<Props> }
  }
  const preload = () =>
    Promise.all([importChunk(load), translator.load()]).then(
      ([module]) => {
        loaded = { default: module[name] }
      },
      () => {},
    )
  return Object.assign(
    lazy(() => (loaded ? resolveSync(loaded) : loadPage())),
    { preload },
  )
}

/**
 * Returns a thenable that resolves synchronously. For a real promise React would show the fallback, and keep it for 300
 * ms, although the code is already loaded.
 */
function resolveSync<Value>(value: Value): Promise<Value> {
  // biome-ignore lint/suspicious/noThenProperty: React accepts any thenable and calls `then` synchronously
  return { then: (resolve: (value: Value) => void) => resolve(value) } as Promise<Value>
}
