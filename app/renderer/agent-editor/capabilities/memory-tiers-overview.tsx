import { ArrowDown, BookOpenText, Brain, MessagesSquare, Network } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CapabilityCard, OverviewHeading } from './capability-card'

export function MemoryTiersOverview() {
  const { t } = useTexts('v3-capabilities')
  return (
    <div className="flex flex-col gap-4">
      <OverviewHeading icon={Brain} title={t('memory.title')} description={t('memory.description')} />
      <div className="flex flex-col gap-1.5">
        <CapabilityCard
          icon={MessagesSquare}
          title={t('memory.working.title')}
          description={t('memory.working.text')}
        />
        <EventArrow name="session.completed" />
        <CapabilityCard
          icon={BookOpenText}
          title={t('memory.episodic.title')}
          description={t('memory.episodic.text')}
        />
        <EventArrow name="episodic.created" />
        <CapabilityCard icon={Network} title={t('memory.longTerm.title')} description={t('memory.longTerm.text')} />
      </div>
      <p className="text-muted-foreground text-sm italic">{t('memory.note')}</p>
    </div>
  )
}

/** The event that moves memories from one tier to the next. Event names aren't translated. */
function EventArrow({ name }: { name: string }) {
  return (
    <p className="flex items-center justify-center gap-1.5 font-mono text-muted-foreground text-xs">
      <ArrowDown aria-hidden className="size-3.5" />
      {name}
    </p>
  )
}
