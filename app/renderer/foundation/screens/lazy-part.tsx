import {
  type ComponentType,
  type ReactNode,
  Suspense,
  startTransition,
  useEffect,
  useEffectEvent,
  useState,
} from 'react'
import { loadCode } from '@/foundation/connection/load-code'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { LoadFailure } from '@/foundation/ui/data-state'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { afterContent } from './after-content'

/**
 * A part of a screen whose code loads when it is first drawn, with `waiting` in its place until then:
 *
 *   const HookForm = lazyPart(() => import('./hook-form'), 'HookForm', <FormSkeleton />)
 *
 * A failure stays there too, with a retry; React's own `lazy` would remember it until the page is reloaded. A dialog
 * that loads as a whole is a `lazyWindow`, a page a `lazyWithReload`.
 */
export function lazyPart<Name extends string, Props extends object>(
  load: LoadPart<Name, Props>,
  name: Name,
  waiting?: ReactNode,
): ComponentType<Props> {
  const code = codeOnDemand(load, name)
  return (props) => <PartOnDemand code={code} props={props} waiting={waiting} />
}

export type LoadPart<Name extends string, Props> = () => Promise<Record<Name, ComponentType<Props>>>

interface PartOnDemandProps<Props> {
  code: CodeOnDemand<Props>
  props: Props
  waiting: ReactNode
}

function PartOnDemand<Props extends object>({ code, props, waiting }: PartOnDemandProps<Props>) {
  const { Part, isMissing, retry } = useCode(code)
  if (isMissing) return <MissingCode onRetry={retry} />
  if (!Part) return waiting
  return (
    <ErrorBoundary>
      <Suspense fallback={waiting}>
        <Part {...props} />
      </Suspense>
    </ErrorBoundary>
  )
}

export interface CodeOnDemand<Props> {
  /** Once it is here. */
  part?: ComponentType<Props>
  fetch: () => Promise<ComponentType<Props>>
}

export function codeOnDemand<Name extends string, Props>(load: LoadPart<Name, Props>, name: Name): CodeOnDemand<Props> {
  const code: CodeOnDemand<Props> = {
    async fetch() {
      const [module] = await Promise.all([loadCode(load), translator.load()])
      code.part = module[name]
      return code.part
    },
  }
  return code
}

/**
 * Fetches the code of a part that is drawn. One that isn't called for yet comes after what the screen shows, and where it
 * still misses, again once it is called for.
 */
export function useCode<Props>(code: CodeOnDemand<Props>, isWanted = true) {
  const [Part, setPart] = useState(() => code.part)
  const [isMissing, setMissing] = useState(false)

  async function fetch(afterFailure = () => {}) {
    setMissing(false)
    await code.fetch().then(
      // A long part is drawn in steps, between which the page answers.
      (part) => startTransition(() => setPart(() => part)),
      () => {
        setMissing(true)
        afterFailure()
      },
    )
  }
  const begin = useEffectEvent(() => Part ?? fetch())
  useEffect(() => {
    if (isWanted) return void begin()
    let isLeft = false
    void afterContent().then(() => {
      if (!isLeft) void begin()
    })
    return () => {
      isLeft = true
    }
  }, [isWanted])

  return {
    Part,
    isMissing,
    /** After a new release the old file is gone for good: then only the whole page can be loaded anew. */
    retry: () => fetch(() => location.reload()),
  }
}

interface MissingCodeProps {
  /** The heading of the window says that it couldn't be loaded. */
  hasHeading?: boolean
  onRetry: () => void
}

export function MissingCode({ hasHeading, onRetry }: MissingCodeProps) {
  const { t } = useTexts('common')
  return <LoadFailure error={t('codeMissing')} words={hasHeading ? (text) => text : undefined} onRetry={onRetry} />
}
