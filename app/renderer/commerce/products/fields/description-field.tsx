import { TextAreaField } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { MAX_PRODUCT_DESCRIPTION_LENGTH, measureDescriptionLength } from './description-length'

/** A text area with a character counter. It shows an error as soon as the text is too long. */
export function DescriptionField({ value, rows, ...field }: FieldBinding<string> & { rows?: number }) {
  const { t, language } = useTexts('product-catalog')
  const length = measureDescriptionLength(value)
  const isTooLong = length > MAX_PRODUCT_DESCRIPTION_LENGTH
  const max = formatNumber(MAX_PRODUCT_DESCRIPTION_LENGTH, language)
  return (
    <div className="relative">
      <TextAreaField
        {...field}
        value={value}
        rows={rows}
        label={t('fields.description')}
        placeholder={t('fields.descriptionPlaceholder')}
        error={isTooLong ? t('fields.descriptionTooLong', { max }) : undefined}
      />
      <span
        aria-live="polite"
        className={cn(
          'absolute top-0 right-0 text-xs tabular-nums',
          isTooLong ? 'font-semibold text-danger' : 'text-muted-foreground',
        )}
      >
        {t('fields.descriptionCounter', { length: formatNumber(length, language), max })}
      </span>
    </div>
  )
}
