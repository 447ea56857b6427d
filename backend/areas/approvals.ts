import type { ExecApproval } from '@/operations/approvals/use-approvals'
import { type Call, defineArea, notFound } from '../area'

export interface ApprovalsState {
  pending: ExecApproval[]
}

/** Commands that agents may only run once a user has approved them. */
export const approvals = defineArea<ApprovalsState>({
  name: 'approvals',
  seed: ({ slug }) => ({ pending: slug === 'lotus-coffee' ? samplePending() : [] }),
  reads: { 'exec.approval.list': ({ state }) => ({ pending: state.pending }) },
  writes: { 'exec.approval.approve': resolveApproval, 'exec.approval.deny': resolveApproval },
})

function resolveApproval({ state, params, send }: Call<ApprovalsState>) {
  const index = state.pending.findIndex(({ id }) => id === params.id)
  if (index === -1) throw notFound('Approval')
  const [approval] = state.pending.splice(index, 1)
  send('exec.approval.resolved', { id: approval?.id })
}

function samplePending(): ExecApproval[] {
  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
  return [
    {
      id: 'approval-1',
      agentId: 'store-operations',
      command: 'psql "$STOCK_DB" -c "UPDATE beans SET kg = kg - 12 WHERE shop = \'Quận 1\'"',
      createdAt: ago(3),
    },
    {
      id: 'approval-2',
      agentId: 'weekly-report',
      command:
        "sed -e 's/{{agentId}}/[$&]/g' report.md \\\n  | pandoc --standalone -o /srv/reports/2026-w53.pdf \\\n  && rclone copy /srv/reports drive:reports",
      createdAt: ago(140),
    },
  ]
}
