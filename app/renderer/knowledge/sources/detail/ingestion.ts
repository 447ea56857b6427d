import type { BadgeVariant } from '@/foundation/ui/badge'
import type { KnowledgeJobStatus, KnowledgeJobSummary, KnowledgeStatus } from '../knowledge-source'

/** Older responses only contain the job. */
export function jobSummaryOf({ job_summary, job }: KnowledgeStatus): KnowledgeJobSummary | undefined {
  return job_summary ?? job ?? undefined
}

export function isProviderErrorCode(code: string): boolean {
  return code.startsWith('provider_')
}

export function isStageAwaitingRetry(status: KnowledgeJobStatus): boolean {
  return status === 'pending' || status === 'running' || status === 'retryable'
}

export function jobBadgeVariant(status: KnowledgeJobStatus): BadgeVariant {
  return VARIANTS[status] ?? 'info'
}

const VARIANTS: Partial<Record<KnowledgeJobStatus, BadgeVariant>> = {
  completed: 'success',
  failed: 'destructive',
  partial: 'warning',
}
