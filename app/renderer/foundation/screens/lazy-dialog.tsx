import { type ComponentType, Suspense } from 'react'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { ChunkLoadError, createLazyCode, type ImportComponent, type LazyCode, useLazyCode } from './lazy-component'

interface DialogProps {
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
export function lazyDialog<Name extends string, Props extends DialogProps>(
  load: ImportComponent<Name, Props>,
  name: Name,
): ComponentType<Props> {
  const code = createLazyCode(load, name)
  return (props) => <LazyLoadedDialog code={code} props={props} />
}

function LazyLoadedDialog<Props extends DialogProps>({ code, props }: { code: LazyCode<Props>; props: Props }) {
  const { t } = useTexts('common')
  const { Component, hasFailed, retry } = useLazyCode(code, props.open)
  const showsLoading = useDeferredLoading(props.open && !Component && !hasFailed)
  if (Component) {
    return (
      <ErrorBoundary>
        <Suspense>
          <Component {...props} />
        </Suspense>
      </ErrorBoundary>
    )
  }
  return (
    <TitledDialog
      open={props.open && (showsLoading || hasFailed)}
      onOpenChange={props.onOpenChange}
      title={t(hasFailed ? 'loadFailed' : 'loading')}
    >
      {hasFailed ? <ChunkLoadError hasHeading onRetry={retry} /> : <FormSkeleton />}
    </TitledDialog>
  )
}
