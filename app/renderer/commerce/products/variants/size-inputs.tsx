import { NumberInput } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'

type Size = Partial<Record<(typeof SIDES)[number], number>>

const SIDES = ['length', 'width', 'height'] as const

interface SizeInputsProps {
  /** In centimetres. */
  size: Size
  onChange: (changes: Size) => void
}

export function SizeInputs({ size, onChange }: SizeInputsProps) {
  const { t } = useTexts('product-catalog')
  return (
    <div className="flex items-center gap-1">
      {SIDES.map((side, index) => (
        <div key={side} className="contents">
          {index > 0 && <span className="text-muted-foreground">×</span>}
          <NumberInput
            aria-label={t(`variants.${side}`)}
            placeholder={t(`variants.${side}Short`)}
            min={0}
            step="any"
            value={size[side]}
            onChange={(value) => onChange({ [side]: value })}
            className="min-w-0 px-1 text-center"
          />
        </div>
      ))}
    </div>
  )
}
