import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DecisionButtons } from '@/foundation/ui/decision-buttons'
import { DescribedBy } from '@/foundation/ui/described-by'
import { ExactText } from '@/foundation/ui/exact-text'
import { LocalTime } from '@/foundation/ui/local-time'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import type { ExecApproval } from '../use-approvals'

export type Decision = 'allowOnce' | 'allowAlways' | 'deny'

interface ApprovalCardProps {
  approval: ExecApproval
  onDecide: (decision: Decision) => void
}

export function ApprovalCard({ approval, onDecide }: ApprovalCardProps) {
  const { t } = useTexts('approvals')
  const id = useId()
  return (
    <li
      ref={passFocusToNextRow}
      className="flex flex-wrap items-start gap-3 rounded-lg border border-border bg-surface p-4"
    >
      <div className="flex min-w-0 flex-1 basis-80 flex-col gap-2">
        <div className="flex min-w-0 items-center gap-2 text-muted-foreground text-xs">
          <Badge variant="outline" className="shrink">
            <span className="truncate">{approval.agentId}</span>
          </Badge>
          <LocalTime date={approval.createdAt} form="relative" />
        </div>
        <pre
          id={id}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: makes long commands scrollable by keyboard
          tabIndex={0}
          className="max-h-72 overflow-y-auto rounded-md bg-muted px-3 py-2 font-mono text-xs leading-5"
        >
          <ExactText text={approval.command} />
        </pre>
      </div>
      <div className="ml-auto flex flex-wrap justify-end gap-2 max-sm:w-full max-sm:*:flex-auto">
        <DescribedBy id={id}>
          {' '}
          <DecisionButtons
            size="sm"
            approveLabel={t('allowOnce.confirm')}
            onApprove={() => onDecide('allowOnce')}
            denyLabel={t('deny.confirm')}
            onDeny={() => onDecide('deny')}
          >
            <Button type="button" size="sm" variant="outline" onClick={() => onDecide('allowAlways')}>
              {t('allowAlways.confirm')}
            </Button>
          </DecisionButtons>
        </DescribedBy>{' '}
      </div>
    </li>
  )
}
