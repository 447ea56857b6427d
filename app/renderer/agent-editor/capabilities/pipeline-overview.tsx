import {
  BrainCircuit,
  ChevronRight,
  Eye,
  Flag,
  type LucideIcon,
  Repeat,
  Save,
  Scissors,
  Workflow,
  Wrench,
} from 'lucide-react'
import { Fragment } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { OverviewHeading } from './capability-card'

export function PipelineOverview() {
  const { t } = useTexts('v3-capabilities')
  return (
    <div className="flex flex-col gap-3">
      <OverviewHeading icon={Workflow} title={t('pipeline.title')} description={t('pipeline.description')} />
      <Phase icon={Flag} iconClass="text-success" title={t('pipeline.setup')} text={t('pipeline.setupText')} />
      <section className="rounded-lg border border-border-strong border-dashed p-4">
        <h4 className="flex flex-wrap items-center gap-x-2 font-medium text-base">
          <Repeat aria-hidden className="size-4 text-info" />
          {t('pipeline.loop')}
          <span className="font-normal text-muted-foreground text-xs">{t('pipeline.loopNote')}</span>
        </h4>
        <ol className="mt-3 flex flex-col items-stretch gap-1.5 sm:flex-row">
          {STEPS.map(([step, Icon], index) => (
            <Fragment key={step}>
              {index > 0 && (
                <li aria-hidden className="flex items-center justify-center text-muted-foreground">
                  <ChevronRight className="size-3.5 max-sm:rotate-90" />
                </li>
              )}
              <li className="flex min-w-0 flex-1 items-start gap-2 rounded-md bg-muted p-2.5 sm:flex-col sm:gap-1">
                <Icon aria-hidden className="size-4 shrink-0 text-brand max-sm:mt-0.5" />
                <span className="min-w-0">
                  <span className="block font-medium text-sm">{t(`pipeline.steps.${step}.label`)}</span>
                  <span className="block text-muted-foreground text-xs">{t(`pipeline.steps.${step}.description`)}</span>
                </span>
              </li>
            </Fragment>
          ))}
        </ol>
      </section>
      <Phase icon={Flag} iconClass="text-warning" title={t('pipeline.finalize')} text={t('pipeline.finalizeText')} />
    </div>
  )
}

const STEPS = [
  ['think', BrainCircuit],
  ['prune', Scissors],
  ['tools', Wrench],
  ['observe', Eye],
  ['checkpoint', Save],
] as const

interface PhaseProps {
  icon: LucideIcon
  iconClass: string
  title: string
  text: string
}

function Phase({ icon: Icon, iconClass, title, text }: PhaseProps) {
  return (
    <section className="rounded-lg border border-border bg-surface p-4">
      <h4 className="flex items-center gap-2 font-medium text-base">
        <Icon aria-hidden className={cn('size-4', iconClass)} />
        {title}
      </h4>
      <p className="mt-0.5 text-muted-foreground text-sm">{text}</p>
    </section>
  )
}
