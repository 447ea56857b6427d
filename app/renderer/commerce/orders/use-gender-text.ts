import { useTexts } from '@/foundation/texts/use-texts'
import { formatGenderLabel } from '@/inbox/customers/customer-texts'

/** Returns a function that formats a customer's gender for use within a line, or "-" if it is unknown. */
export function useGenderText() {
  const { tOr } = useTexts('customers')
  return (gender: string | undefined) => formatGenderLabel(gender, tOr).toLowerCase() || '-'
}
