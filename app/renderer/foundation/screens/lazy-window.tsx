import { type ComponentType, Suspense } from 'react'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { Skeleton } from '@/foundation/ui/skeleton'
import { codeOnDemand, MissingCode, useCode } from './lazy-part'

interface WindowProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/**
 * A dialog whose code loads once it is drawn, open or not, so that a screen can have it fetched ahead:
 *
 *   const ApiKeyCreateDialog = lazyWindow(() => import('./api-key-create-dialog'), 'ApiKeyCreateDialog')
 *
 * Opened too early it shows that it loads. When that fails, it says so and offers a retry; so does the next opening.
 */
export function lazyWindow<Name extends string, Props extends WindowProps>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
): ComponentType<Props> {
  const code = codeOnDemand(load, name)
  return function LazyWindow(props: Props) {
    const { Part, isMissing, retry } = useCode(code, props.open)
    if (Part) {
      return (
        <ErrorBoundary>
          <Suspense>
            <Part {...props} />
          </Suspense>
        </ErrorBoundary>
      )
    }
    return <WindowToCome {...props} onRetry={isMissing ? retry : undefined} />
  }
}

/** Stands in for the window until its code is here. */
function WindowToCome({ open, onOpenChange, onRetry }: WindowProps & { onRetry?: () => void }) {
  const { t } = useTexts('common')
  const showsLoading = useDeferredLoading(open && !onRetry)
  return (
    <Dialog open={open && (showsLoading || !!onRetry)} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t(showsLoading ? 'loading' : 'loadFailed')}</DialogTitle>
        </DialogHeader>
        {onRetry && !showsLoading ? <MissingCode onRetry={onRetry} /> : <Skeleton className="h-40" />}
      </DialogContent>
    </Dialog>
  )
}
