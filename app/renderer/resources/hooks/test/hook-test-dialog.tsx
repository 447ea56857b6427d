import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { Hook } from '../use-hooks'
import { HookTestPanel } from './hook-test-panel'

interface HookTestDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Must stay set until the dialog has closed. */
  hook?: Hook
}

export function HookTestDialog({ open, onOpenChange, hook }: HookTestDialogProps) {
  const { t } = useTexts('hooks')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="5xl"
      title={
        <>
          {t('test.title')} <code className="font-normal text-muted-foreground text-sm">{hook?.event}</code>
        </>
      }
    >
      {hook && <HookTestPanel key={hook.id} hook={hook} />}
    </TitledDialog>
  )
}
