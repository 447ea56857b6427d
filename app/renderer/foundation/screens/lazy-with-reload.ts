import { type ComponentType, type LazyExoticComponent, lazy } from 'react'
import { importCode, loadCode } from '../connection/load-code'
import { valuesOfTab } from '../session/stored-values'
import { translator } from '../texts/translator'

export type LazyPage<Props = object> = LazyExoticComponent<ComponentType<Props>> & {
  /** Fetches the code ahead of use, as for a link under the pointer. A failure is left to the real use. */
  preload: () => Promise<void>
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
  let loaded: { default: ComponentType<Props> } | undefined
  const loadPage = async () => {
    const mark = `tavelmir:reloaded:${location.pathname}:${name}`
    const texts = translator.load()
    const module = await loadCode(load).catch((failure: unknown) => {
      if (valuesOfTab.getItem(mark)) throw failure
      valuesOfTab.setItem(mark, 'yes')
      // Without the mark it would load the window again and again.
      if (!valuesOfTab.getItem(mark)) throw failure
      location.reload()
      return new Promise<never>(() => {})
    })
    // The next release may need it again.
    valuesOfTab.removeItem(mark)
    await texts
    return { default: module[name] as ComponentType<Props> }
  }
  const preload = () =>
    Promise.all([importCode(load), translator.load()]).then(
      ([module]) => {
        loaded = { default: module[name] }
      },
      () => {},
    )
  return Object.assign(
    lazy(() => (loaded ? atOnce(loaded) : loadPage())),
    { preload },
  )
}

/**
 * A promise that needs no moment to tell its value. For one that does, React shows the placeholder, and keeps it for
 * 300 ms, also when the code is here already.
 */
function atOnce<Value>(value: Value): Promise<Value> {
  // biome-ignore lint/suspicious/noThenProperty: React takes anything with a `then`, and calls it at once
  return { then: (tell: (value: Value) => void) => tell(value) } as Promise<Value>
}
