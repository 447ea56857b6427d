import { Zap } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { ActivityRow, DoneMark } from './activity-row'
import { LongText } from './long-text'

interface StepResponseCardProps {
  label: string
  summary?: string
  content: string
  compact?: boolean
  status?: 'completed' | 'running'
}

/** The model's text from one step of an execution task. */
export function StepResponseCard({ label, summary, content, compact, status = 'completed' }: StepResponseCardProps) {
  const { t } = useTexts('common')
  const isRunning = status === 'running'
  return (
    <ActivityRow
      icon={<Zap aria-hidden className={isRunning ? 'animate-pulse' : undefined} />}
      iconClassName="bg-brand-muted text-brand"
      title={label}
      subtitle={summary}
      isDone={!isRunning}
      badge={isRunning ? <StatusBadge status="info" label={t('toolRunning')} /> : <DoneMark>{t('toolDone')}</DoneMark>}
      compact={compact}
    >
      {content.trim() && <LongText className="text-sm leading-5">{content}</LongText>}
    </ActivityRow>
  )
}
