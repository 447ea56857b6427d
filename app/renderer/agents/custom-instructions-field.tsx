import { useId } from 'react'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { Label } from '@/foundation/ui/label'
import { Textarea } from '@/foundation/ui/textarea'
import { CUSTOM_INSTRUCTIONS_MAX, countCustomInstructionChars } from './custom-instructions'

interface CustomInstructionsFieldProps {
  value: string
  onChange: (value: string) => void
  error?: string
  readOnly?: boolean
  /** Shows the label to screen readers only, because a heading above has the same text. */
  labelHidden?: boolean
  id?: string
  className?: string
}

/** Edits an agent's custom instructions. Changes that would exceed the limit are ignored. */
export function CustomInstructionsField({
  value,
  onChange,
  error,
  readOnly = false,
  labelHidden,
  id,
  className,
}: CustomInstructionsFieldProps) {
  const { t, language } = useTexts('agents')
  const generatedId = useId()
  const field = id ?? `agent-custom-instructions-${generatedId}`
  const count = countCustomInstructionChars(value)
  const max = formatNumber(CUSTOM_INSTRUCTIONS_MAX, language)
  const isOver = count > CUSTOM_INSTRUCTIONS_MAX
  const message = error ?? (isOver ? t('customInstructions.tooLong', { max }) : undefined)
  return (
    <div className={cn('flex flex-col gap-1', className)}>
      <div className={labelHidden ? 'sr-only' : 'flex items-center gap-2'}>
        <Label htmlFor={field}>{t('customInstructions.label')}</Label>
        <Badge variant="secondary">{t('customInstructions.optional')}</Badge>
      </div>
      <p id={`${field}-description`} className="text-muted-foreground text-sm">
        {t('customInstructions.description')}
      </p>
      <Textarea
        id={field}
        value={value}
        readOnly={readOnly}
        placeholder={readOnly ? undefined : t('customInstructions.placeholder')}
        aria-describedby={`${field}-description ${field}-count`}
        aria-invalid={message ? true : undefined}
        className={cn('min-h-28 resize-y', readOnly && 'text-muted-foreground')}
        onChange={(event) => {
          const text = event.target.value
          if (countCustomInstructionChars(text) <= CUSTOM_INSTRUCTIONS_MAX) onChange(text)
        }}
      />
      <div className="flex justify-between gap-4 text-xs">
        <p className="text-danger">{message && <span role="alert">{message}</span>}</p>
        <p
          id={`${field}-count`}
          className={cn('shrink-0 tabular-nums', isOver ? 'text-danger' : 'text-muted-foreground')}
        >
          {t('customInstructions.count', { used: formatNumber(count, language), max })}
        </p>
      </div>
    </div>
  )
}
