import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { SMALL_WINDOW } from '@/foundation/ui/confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { useRepetition } from './repetition'

/** Asks before something is sent or started again that may have been done, though its answer never came. */
export function RepetitionQuestion() {
  const { t } = useTexts('common')
  const { asked, isOpen } = useRepetition()
  const { about = 'change', Lookup, answer } = asked ?? {}
  return (
    <Dialog open={isOpen} onOpenChange={() => answer?.('no')}>
      <DialogContent className={Lookup ? undefined : SMALL_WINDOW}>
        <DialogHeader>
          <DialogTitle>{t(`repetition.${about}.title`)}</DialogTitle>
          <DialogDescription>{t(Lookup ? 'repetition.lookup' : `repetition.${about}.description`)}</DialogDescription>
        </DialogHeader>
        {Lookup && <Lookup onFound={(found) => answer?.({ found })} />}
        <DialogFooter>
          <Button type="button" variant="outline" onClick={() => answer?.('no')}>
            {t('cancel')}
          </Button>
          <Button type="button" onClick={() => answer?.('again')}>
            {t(`repetition.${about}.again`)}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
