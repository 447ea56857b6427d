import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import { useKnowledgeLabels } from './knowledge-labels'
import type { KnowledgeSourceStatus } from './knowledge-source'

const STATUSES: Record<KnowledgeSourceStatus, Status> = {
  active: 'success',
  stale: 'warning',
  missing: 'error',
  failed: 'error',
  deleted: 'default',
}

export function KnowledgeStatusBadge({ status }: { status: KnowledgeSourceStatus }) {
  const { statusText } = useKnowledgeLabels()
  return <StatusBadge status={STATUSES[status] ?? 'default'} label={statusText(status)} />
}
