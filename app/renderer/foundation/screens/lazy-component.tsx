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
 * A component whose code is loaded when it is first rendered. Until then `waiting` is shown:
 *
 *   const HookForm = lazyComponent(() => import('./hook-form'), 'HookForm', <FormSkeleton />)
 *
 * If loading fails, an error with a retry button is shown instead. React's own `lazy` would remember the failure until
 * the page is reloaded. For a dialog use `lazyDialog`, for a page `lazyWithReload`.
 */
export function lazyComponent<Name extends string, Props extends object>(
  load: ImportComponent<Name, Props>,
  name: Name,
  waiting?: ReactNode,
): ComponentType<Props> {
  const code = createLazyCode(load, name)
  return (props) => <PartOnDemand code={code} props={props} waiting={waiting} />
}

export type ImportComponent<Name extends string, Props> = () => Promise<Record<Name, ComponentType<Props>>>

interface PartOnDemandProps<Props> {
  code: LazyCode<Props>
  props: Props
  waiting: ReactNode
}

function PartOnDemand<Props extends object>({ code, props, waiting }: PartOnDemandProps<Props>) {
  const { Part, isMissing, retry } = useLazyCode(code)
  if (isMissing) return <ChunkLoadError onRetry={retry} />
  if (!Part) return waiting
  return (
    <ErrorBoundary>
      <Suspense fallback={waiting}>
        <Part {...props} />
      </Suspense>
    </ErrorBoundary>
  )
}

export interface LazyCode<Props> {
  /** Set once it is loaded. */
  part?: ComponentType<Props>
  fetch: () => Promise<ComponentType<Props>>
}

export function createLazyCode<Name extends string, Props>(
  load: ImportComponent<Name, Props>,
  name: Name,
): LazyCode<Props> {
  const code: LazyCode<Props> = {
    async fetch() {
      const [module] = await Promise.all([importWithRetry(load), translator.load()])
      code.part = module[name]
      return code.part
    },
  }
  return code
}

/**
 * Loads the code of a component. While `isWanted` is false, as for a closed dialog, loading waits for the content of
 * the screen. If that failed, it is tried again once `isWanted` is true.
 */
export function useLazyCode<Props>(code: LazyCode<Props>, isWanted = true) {
  const [Part, setPart] = useState(() => code.part)
  const [isMissing, setMissing] = useState(false)

  async function fetch(afterFailure = () => {}) {
    setMissing(false)
    await code.fetch().then(
      // A transition keeps the page responsive while a large component renders.
      (part) => startTransition(() => setPart(() => part)),
      () => {
        setMissing(true)
        afterFailure()
      },
    )
  }
  const fetchOnce = useEffectEvent(() => Part ?? fetch())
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
    Part,
    isMissing,
    /** If the retry fails too, the page is reloaded: after a new release the old file no longer exists. */
    retry: () => fetch(() => location.reload()),
  }
}

interface MissingCodeProps {
  /** The title of the dialog already says that loading has failed. */
  hasHeading?: boolean
  onRetry: () => void
}

export function ChunkLoadError({ hasHeading, onRetry }: MissingCodeProps) {
  const { t } = useTexts('common')
  return <LoadFailure error={t('codeMissing')} words={hasHeading ? (text) => text : undefined} onRetry={onRetry} />
}
