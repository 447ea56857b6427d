import { type ComponentType, Suspense } from 'react'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { ChunkLoadError, createLazyCode, type ImportComponent, type LazyCode, useLazyCode } from './lazy-component'

interface WindowProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/**
 * A dialog whose code is loaded separately:
 *
 *   const ApiKeyCreateDialog = lazyDialog(() => import('./api-key-create-dialog'), 'ApiKeyCreateDialog')
 *
 * Loading starts when the dialog is first rendered, even if it is closed, so that it usually opens without delay. Until
 * the code is loaded, an open dialog shows a skeleton. If loading fails, it shows a retry button, and opening it again
 * also retries.
 */
export function lazyDialog<Name extends string, Props extends WindowProps>(
  load: ImportComponent<Name, Props>,
  name: Name,
): ComponentType<Props> {
  const code = createLazyCode(load, name)
  return (props) => <WindowOnDemand code={code} props={props} />
}

function WindowOnDemand<Props extends WindowProps>({ code, props }: { code: LazyCode<Props>; props: Props }) {
  const { t } = useTexts('common')
  const { Part, isMissing, retry } = useLazyCode(code, props.open)
  const showsLoading = useDeferredLoading(props.open && !Part && !isMissing)
  if (Part) {
    return (
      <ErrorBoundary>
        <Suspense>
          <Part {...props} />
        </Suspense>
      </ErrorBoundary>
    )
  }
  return (
    <TitledDialog
      open={props.open && (showsLoading || isMissing)}
      onOpenChange={props.onOpenChange}
      title={t(isMissing ? 'loadFailed' : 'loading')}
    >
      {isMissing ? <ChunkLoadError hasHeading onRetry={retry} /> : <FormSkeleton />}
    </TitledDialog>
  )
}
