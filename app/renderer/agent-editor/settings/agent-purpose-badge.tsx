import { BriefcaseBusiness, Headset } from 'lucide-react'
import type { AgentPurpose } from '@/agents/agent'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'

/** Whether the agent is for customer service. All other purposes are shown as internal. */
export function AgentPurposeBadge({ purpose }: { purpose: AgentPurpose }) {
  const { t } = useTexts('agents')
  const isCustomerService = purpose === 'customer_service'
  return (
    <Badge variant="secondary">
      {isCustomerService ? <Headset aria-hidden /> : <BriefcaseBusiness aria-hidden />}
      {t(isCustomerService ? 'purpose.customer_service' : 'purpose.internal')}
    </Badge>
  )
}
