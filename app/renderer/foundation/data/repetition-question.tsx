import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { useRepetition } from './repetition'

/** Asks before something is sent or started again that may have been done, though its answer never came. */
export function RepetitionQuestion() {
  const { t } = useTexts('common')
  const { asked, isOpen } = useRepetition()
  const { about = 'change', Lookup, answer } = asked ?? {}
  return (
    <TitledDialog
      open={isOpen}
      onOpenChange={() => answer?.('no')}
      size={Lookup ? undefined : 'small'}
      title={t(`repetition.${about}.title`)}
      description={t(Lookup ? 'repetition.lookup' : `repetition.${about}.description`)}
    >
      {Lookup && <Lookup onFound={(found) => answer?.({ found })} />}
      <DialogFooter>
        <Button type="button" variant="outline" onClick={() => answer?.('no')}>
          {t('cancel')}
        </Button>
        <Button type="button" onClick={() => answer?.('again')}>
          {t(`repetition.${about}.again`)}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}
