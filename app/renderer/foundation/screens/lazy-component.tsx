import {
  type ComponentType,
  type ReactNode,
  Suspense,
  startTransition,
  useEffect,
  useEffectEvent,
  useState,
} from 'react'
import { importWithRetry } from '@/foundation/connection/import-with-retry'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { LoadFailure } from '@/foundation/ui/data-state'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { whenContentLoaded } from './when-content-loaded'

/**
 * A component whose code is loaded when it is first rendered. Until then `fallback` is shown:
 *
 *   const HookForm = lazyComponent(() => import('./hook-form'), 'HookForm', <FormSkeleton />)
 *
 * If loading fails, an error with a retry button is shown instead. React's own `lazy` would remember the failure until
 * the page is reloaded. For a dialog use `lazyDialog`, for a page `lazyWithReload`.
 */
export function lazyComponent<Name extends string, Props extends object>(
  load: ImportComponent<Name, Props>,
  name: Name,
  fallback?: ReactNode,
): ComponentType<Props> {
  const code = createLazyCode(load, name)
  return (props) => <LazyLoaded code={code} props={props} fallback={fallback} />
}

export type ImportComponent<Name extends string, Props> = () => Promise<Record<Name, ComponentType<Props>>>

interface LazyLoadedProps<Props> {
  code: LazyCode<Props>
  props: Props
  fallback: ReactNode
}

function LazyLoaded<Props extends object>({ code, props, fallback }: LazyLoadedProps<Props>) {
  const { Component, hasFailed, retry } = useLazyCode(code)
  if (hasFailed) return <ChunkLoadError onRetry={retry} />
  if (!Component) return fallback
  return (
    <ErrorBoundary>
      <Suspense fallback={fallback}>
        <Component {...props} />
      </Suspense>
    </ErrorBoundary>
  )
}

export interface LazyCode<Props> {
  /** Set once it is loaded. */
  component?: ComponentType<Props>
  fetch: () => Promise<ComponentType<Props>>
}

export function createLazyCode<Name extends string, Props>(
  load: ImportComponent<Name, Props>,
  name: Name,
): LazyCode<Props> {
  const code: LazyCode<Props> = {
    async fetch() {
      const [module] = await Promise.all([importWithRetry(load), translator.load()])
      code.component = module[name]
      return code.component
    },
  }
  return code
}

/**
 * Loads the code of a component. While `isWanted` is false, as for a closed dialog, loading waits for the content of
 * the screen. If that failed, it is tried again once `isWanted` is true.
 */
export function useLazyCode<Props>(code: LazyCode<Props>, isWanted = true) {
  const [Component, setComponent] = useState(() => code.component)
  const [hasFailed, setFailed] = useState(false)

  async function fetch(afterFailure = () => {}) {
    setFailed(false)
    await code.fetch().then(
      // A transition keeps the page responsive while a large component renders.
      (component) => startTransition(() => setComponent(() => component)),
      () => {
        setFailed(true)
        afterFailure()
      },
    )
  }
  const fetchOnce = useEffectEvent(() => Component ?? fetch())
  useEffect(() => {
    if (isWanted) return void fetchOnce()
    let isCancelled = false
    void whenContentLoaded().then(() => {
      if (!isCancelled) void fetchOnce()
    })
    return () => {
      isCancelled = true
    }
  }, [isWanted])

  return {
    Component,
    hasFailed,
    /** If the retry fails too, the page is reloaded: after a new release the old file no longer exists. */
    retry: () => fetch(() => location.reload()),
  }
}

interface ChunkLoadErrorProps {
  /** The title of the dialog already says that loading has failed. */
  hasHeading?: boolean
  onRetry: () => void
}

export function ChunkLoadError({ hasHeading, onRetry }: ChunkLoadErrorProps) {
  const { t } = useTexts('common')
  return <LoadFailure error={t('codeMissing')} errorTitle={hasHeading ? (text) => text : undefined} onRetry={onRetry} />
}
