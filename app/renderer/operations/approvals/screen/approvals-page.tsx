import { ShieldCheck } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { ExactText } from '@/foundation/ui/exact-text'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useAnnouncedNew } from '@/foundation/ui/use-announced'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type ExecApproval, useApprovals } from '../use-approvals'
import { ApprovalCard, type Decision } from './approval-card'

export function ApprovalsPage() {
  const { t } = useTexts('approvals')
  const { query, approve, deny } = useApprovals()
  const confirmation = useDialog<{ approval: ExecApproval; decision: Decision }>()
  const pending = query.data ?? []
  useAnnouncedNew(query.data?.map((one) => ({ id: one.id, text: t('request', { ...one }) })))
  const { approval, decision = 'allowOnce' } = confirmation.subject ?? {}
  // Closes the dialog when another user has already decided.
  const isPending = pending.some(({ id }) => id === approval?.id)

  function decide() {
    if (!approval) return
    if (decision === 'deny') return deny.mutateAsync(approval.id)
    return approve.mutateAsync({ id: approval.id, always: decision === 'allowAlways' })
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            {pending.length > 0 && <Badge variant="destructive">{t('pendingCount', { count: pending.length })}</Badge>}
            <RefreshButton refreshing={query.isFetching} />
          </>
        }
      />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={3} />}
        isEmpty={(approvals) => approvals.length === 0}
        empty={<EmptyState icon={ShieldCheck} title={t('emptyTitle')} description={t('emptyDescription')} />}
      >
        {(approvals) => (
          <ul className="flex flex-col gap-3">
            {approvals.map((one) => (
              <ApprovalCard
                key={one.id}
                approval={one}
                onDecide={(chosen) => confirmation.open({ approval: one, decision: chosen })}
              />
            ))}
          </ul>
        )}
      </DataState>
      <ConfirmDialog
        {...confirmation.dialog}
        open={confirmation.isOpen && isPending}
        title={t(`${decision}.title`)}
        description={
          <span className="block max-h-[50dvh] overflow-y-auto">
            <ExactText
              text={t(`${decision}.description`, { command: approval?.command, agentId: approval?.agentId })}
            />
          </span>
        }
        confirmLabel={t(`${decision}.confirm`)}
        variant={decision === 'deny' ? 'destructive' : 'default'}
        onConfirm={decide}
      />
    </div>
  )
}
