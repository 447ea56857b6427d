import { useTexts } from '@/foundation/texts/use-texts'
import type { ProductReadiness } from './product'

/** Lists what is missing before a product can be published. */
export function ReadinessIssues({ issues }: Pick<ProductReadiness, 'issues'>) {
  const { tOr } = useTexts('product-catalog')
  return (
    <ul>
      {issues.map(({ code }) => (
        <li key={code}>{tOr(`issues.${code}`, code)}</li>
      ))}
    </ul>
  )
}
