import { MessageSquarePlus, Plus } from 'lucide-react'
import { rowKey } from '@/foundation/data/row-keys'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { EmptyState } from '@/foundation/ui/empty-state'
import { type CareStepEntry, nextStep } from './care-form'
import { StepCard } from './step-card'

interface TimelineProps {
  steps: CareStepEntry[]
  stored: CareStepEntry[]
  onChange: (steps: CareStepEntry[]) => void
  getError: (path: `steps.${number}.content` | `steps.${number}.delayValue`) => string | undefined
}

/** The messages of a sequence in the order in which they are sent. */
export function Timeline({ steps, stored, onChange, getError }: TimelineProps) {
  const { t } = useTexts('customers')
  const add = () => onChange([...steps, nextStep(steps)])

  return (
    <section aria-label={t('care.detail.timeline')} className="flex min-w-0 flex-col gap-3">
      <div className="flex flex-wrap items-start justify-between gap-3">
        <div>
          <h2 className="font-semibold text-base">{t('care.detail.timeline')}</h2>
          <p className="text-muted-foreground text-sm">{t('care.detail.timelineDescription')}</p>
        </div>
        <Button type="button" variant="outline" onClick={add}>
          <Plus />
          {t('care.detail.addMessage')}
        </Button>
      </div>
      {steps.length === 0 ? (
        <EmptyState
          icon={MessageSquarePlus}
          title={t('care.detail.emptyTitle')}
          description={t('care.detail.emptyDescription')}
          className="rounded-lg border border-border-strong border-dashed"
          action={
            <Button type="button" onClick={add}>
              <Plus />
              {t('care.detail.addFirst')}
            </Button>
          }
        />
      ) : (
        <>
          {steps.map((step, index) => (
            <StepCard
              key={rowKey(step)}
              step={step}
              number={index + 1}
              isNew={!stored.some((one) => rowKey(one) === rowKey(step))}
              delayError={getError(`steps.${index}.delayValue`)}
              contentError={getError(`steps.${index}.content`)}
              onChange={(changes) => onChange(steps.map((one) => (one === step ? { ...one, ...changes } : one)))}
              onDelete={() => onChange(steps.filter((one) => one !== step))}
            />
          ))}
          <Button type="button" variant="outline" className="border-dashed" onClick={add}>
            <Plus />
            {t('care.detail.addMessage')}
          </Button>
        </>
      )}
    </section>
  )
}
