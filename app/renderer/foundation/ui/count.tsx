import { formatNumber } from '../format/numbers'
import { useTexts } from '../texts/use-texts'

/** A number in the format of the user's language: "122,000" or "122.000". A missing value is shown as 0. */
export function Count({ value }: { value: number | null | undefined }) {
  const { language } = useTexts('common')
  return formatNumber(value ?? 0, language)
}
