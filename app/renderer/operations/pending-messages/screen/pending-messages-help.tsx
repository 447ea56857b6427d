import { Info } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'

export function PendingMessagesHelp() {
  const { t } = useTexts('pending-messages')
  return (
    <Disclosure
      defaultOpen
      className="rounded-lg border border-border bg-surface px-4 py-2 [&>summary]:w-full"
      label={
        <>
          <Info aria-hidden className="size-4 text-muted-foreground" />
          <span className="flex-1">{t('howItWorks.title')}</span>
        </>
      }
    >
      <div className="flex max-w-3xl flex-col gap-3 pb-2 text-muted-foreground text-sm">
        <ol className="flex list-decimal flex-col gap-1 pl-5">
          <li>{t('howItWorks.step1')}</li>
          <li>{t('howItWorks.step2')}</li>
          <li>{t('howItWorks.step3')}</li>
        </ol>
        <p>
          <strong className="font-medium text-foreground">{t('compact')}</strong> {t('howItWorks.compactAction')}
          <br />
          <strong className="font-medium text-foreground">{t('clear')}</strong> {t('howItWorks.clearAction')}
        </p>
      </div>
    </Disclosure>
  )
}
