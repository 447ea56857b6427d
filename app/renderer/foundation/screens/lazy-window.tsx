import { type ComponentType, Suspense } from 'react'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { type CodeOnDemand, codeOnDemand, type LoadPart, MissingCode, useCode } from './lazy-part'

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
export function lazyWindow<Name extends string, Props extends WindowProps>(
  load: LoadPart<Name, Props>,
  name: Name,
): ComponentType<Props> {
  const code = codeOnDemand(load, name)
  return (props) => <WindowOnDemand code={code} props={props} />
}

function WindowOnDemand<Props extends WindowProps>({ code, props }: { code: CodeOnDemand<Props>; props: Props }) {
  const { t } = useTexts('common')
  const { Part, isMissing, retry } = useCode(code, props.open)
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
      {isMissing ? <MissingCode hasHeading onRetry={retry} /> : <FormSkeleton />}
    </TitledDialog>
  )
}
