import { Clock, Trash2 } from 'lucide-react'
import { useId } from 'react'
import { TextAreaField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { preventEnterSubmit } from '@/foundation/form/prevent-enter-submit'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DescribedBy } from '@/foundation/ui/described-by'
import { IconButton } from '@/foundation/ui/icon-button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { CareStepEntry } from './care-form'

interface StepCardProps {
  step: CareStepEntry
  /** One-based. */
  number: number
  /** The step isn't stored yet, so its text field gets the focus. */
  isNew: boolean
  delayError: string | undefined
  contentError: string | undefined
  onChange: (changes: Partial<CareStepEntry>) => void
  onDelete: () => void
}

const UNITS = ['minutes', 'hours', 'days'] as const

/** Placeholders that the platform replaces when it sends the message. */
const TAGS = [
  { tag: '@name', hint: 'care.detail.tagName' },
  { tag: '@phone', hint: 'care.detail.tagPhone' },
  { tag: '@shop', hint: 'care.detail.tagShop' },
] as const

export function StepCard({ step, number, isNew, delayError, contentError, onChange, onDelete }: StepCardProps) {
  const { t } = useTexts('customers')
  const { content, messageType } = step
  const isFixed = messageType !== 'agent_prompt'
  const id = useId()
  return (
    <DescribedBy id={id}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out like the other cards */}
      <div
        id={id}
        ref={passFocusToNextRow}
        role="group"
        aria-label={`${t('care.detail.timeline')} ${number}`}
        onKeyDown={preventEnterSubmit}
        className={cn(
          'flex min-w-0 flex-col gap-3 rounded-lg border border-border bg-surface p-4',
          (delayError || contentError) && 'border-danger-border',
        )}
      >
        <div className="flex flex-wrap items-center gap-2">
          <span className="flex size-6 items-center justify-center rounded-full bg-brand-muted font-medium text-brand text-xs">
            {number}
          </span>
          <NumberField
            label={
              <span className="flex items-center gap-1.5 font-normal">
                <Clock aria-hidden className="size-4 text-muted-foreground" />
                {t('care.detail.timing')}:
              </span>
            }
            // `contents` places the field in the row of the other controls, and its error below them.
            className="contents [&>input]:w-16 [&>p]:order-last [&>p]:w-full"
            min={1}
            value={step.delayValue}
            error={delayError}
            onChange={(entered = 1) => onChange({ delayValue: Math.max(1, entered) })}
          />
          <Select value={step.delayUnit} onValueChange={(delayUnit) => onChange({ delayUnit })}>
            <SelectTrigger aria-label={t('care.detail.unit')} className="w-24">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {UNITS.map((unit) => (
                <SelectItem key={unit} value={unit}>
                  {t(`care.detail.units.${unit}`)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
          <div className="ml-auto flex items-center gap-1 max-sm:w-full">
            <SegmentedControl
              label={t('care.detail.messageType')}
              value={messageType}
              onChange={(next) => onChange({ messageType: next })}
              choices={[
                { value: 'static', label: t('care.detail.fixed'), hint: t('care.detail.fixedHint') },
                { value: 'agent_prompt', label: t('care.detail.ai'), hint: t('care.detail.aiHint') },
              ]}
            />
            <IconButton
              label={t('care.detail.deleteStep')}
              className="text-muted-foreground max-sm:ml-auto"
              onClick={onDelete}
            >
              <Trash2 />
            </IconButton>
          </div>
        </div>
        <div className="relative flex flex-col gap-2">
          <TextAreaField
            autoFocus={isNew}
            value={content}
            onChange={(next) => onChange({ content: next })}
            error={contentError}
            label={t(isFixed ? 'care.detail.fixedContent' : 'care.detail.aiContent')}
            placeholder={t(isFixed ? 'care.detail.fixedPlaceholder' : 'care.detail.aiPlaceholder')}
          />
          <div className="flex items-center gap-1 text-muted-foreground text-xs md:absolute md:-top-1 md:right-0">
            <span className="max-lg:hidden">{t('care.detail.tags')}</span>
            {TAGS.map(({ tag, hint }) => (
              <Button
                key={tag}
                type="button"
                variant="secondary"
                size="xs"
                title={t(hint)}
                onClick={() => onChange({ content: content ? `${content} ${tag}` : tag })}
              >
                {tag}
              </Button>
            ))}
          </div>
        </div>
      </div>
    </DescribedBy>
  )
}
