import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { useRetryPrompt } from './confirm-retry'

/** The dialog of `confirmRetry`. It is rendered once for the whole app. */
export function RetryDialog() {
  const { t } = useTexts('common')
  const { prompt, isOpen } = useRetryPrompt()
  const { about = 'change', answer } = prompt ?? {}
  return (
    <TitledDialog
      open={isOpen}
      onOpenChange={() => answer?.(false)}
      size="small"
      title={t(`confirmRetry.${about}.title`)}
      description={t(`confirmRetry.${about}.description`)}
    >
      <DialogFooter>
        <Button type="button" variant="outline" onClick={() => answer?.(false)}>
          {t('cancel')}
        </Button>
        <Button type="button" onClick={() => answer?.(true)}>
          {t(`confirmRetry.${about}.again`)}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}
