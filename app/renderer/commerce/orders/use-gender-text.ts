import { useTexts } from '@/foundation/texts/use-texts'
import { formatGenderLabel } from '@/inbox/customers/customer-texts'

/** How a customer's gender reads within a line, "-" for none. */
export function useGenderText() {
  const { tOr } = useTexts('customers')
  return (gender: string | undefined) => formatGenderLabel(gender, tOr).toLowerCase() || '-'
}
