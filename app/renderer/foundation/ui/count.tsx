import { formatNumber } from '../format/numbers'
import { useTexts } from '../texts/use-texts'

/** A number that stands by itself, as the language writes it: "122,000" or "122.000"; nothing counts as none. */
export function Count({ value }: { value: number | null | undefined }) {
  const { language } = useTexts('common')
  return formatNumber(value ?? 0, language)
}
