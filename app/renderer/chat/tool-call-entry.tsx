import { TriangleAlert, Wrench, Zap } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { ToolDetail } from './chat-message'
import { ActivityRow, DoneMark } from './message/activity-row'
import { DebugScreenshot, useDebugScreenshot } from './message/debug-screenshot'
import { LongText } from './message/long-text'
import './message/wobble.css'
import { humanizeToolName, TOOL_LABEL_KEYS, toolCallSubtitle } from './message/tool-call-texts'

/** One tool call, which expands to show its arguments, result and screenshot. Use `compact` for rows inside a card. */
export function ToolCallEntry({ entry, compact }: { entry: ToolDetail; compact?: boolean }) {
  const isSkill = entry.name === 'use_skill'
  const label = useToolLabel(entry)
  const error = entry.phase === 'error' ? entry.errorContent : undefined
  const screenshotUrl = entry.uiArtifacts?.find(({ kind }) => kind === 'debug_screenshot')?.view_url
  const screenshot = useDebugScreenshot(screenshotUrl)
  return (
    <ActivityRow
      icon={<ToolPhaseIcon phase={entry.phase} isSkill={isSkill} />}
      iconClassName={entry.phase === 'error' ? 'bg-danger-muted text-danger' : 'bg-brand-muted text-brand'}
      isDone={entry.phase === 'completed'}
      title={label}
      subtitle={toolCallSubtitle(entry.arguments)}
      badge={<ToolPhaseBadge phase={entry.phase} isSkill={isSkill} />}
      compact={compact}
    >
      {(entry.arguments || entry.result || screenshotUrl || error) && (
        <>
          {!isSkill && label !== entry.name && (
            <p className="break-all text-muted-foreground text-sm [font-variant-caps:small-caps]">{entry.name}</p>
          )}
          <ToolCallTexts entry={entry} error={error} />
          {screenshotUrl && <DebugScreenshot {...screenshot} />}
        </>
      )}
    </ActivityRow>
  )
}

function ToolCallTexts({ entry, error }: { entry: ToolDetail; error: string | undefined }) {
  const { t } = useTexts('common')
  return (
    <>
      {error && <LongText className="bg-transparent p-0 font-sans text-danger text-sm leading-5">{error}</LongText>}
      {entry.arguments && Object.keys(entry.arguments).length > 0 && (
        <Detail title={t('toolArguments')}>{JSON.stringify(entry.arguments, null, 2)}</Detail>
      )}
      {/* For a failed call the history repeats the error as the result. */}
      {entry.result && entry.result !== error && <Detail title={t('toolResult')}>{entry.result}</Detail>}
    </>
  )
}

function useToolLabel({ name, arguments: toolArguments }: ToolDetail): string {
  const { t } = useTexts('common')
  if (name === 'use_skill') {
    const skill = toolArguments?.name
    return `${t('toolLabelSkillPrefix')}: ${typeof skill === 'string' ? skill : 'unknown'}`
  }
  const key = TOOL_LABEL_KEYS.get(name as never)
  return key ? t(key) : humanizeToolName(name)
}

function ToolPhaseIcon({ phase, isSkill }: { phase: string; isSkill: boolean }) {
  if (phase === 'error') return <TriangleAlert aria-hidden />
  const Icon = isSkill ? Zap : Wrench
  const motion = { calling: isSkill ? 'animate-pulse' : 'animate-wobble', completed: '' }[phase]
  return <Icon aria-hidden className={motion ?? 'text-muted-foreground'} />
}

function ToolPhaseBadge({ phase, isSkill }: { phase: string; isSkill: boolean }) {
  const { t } = useTexts('common')
  switch (phase) {
    case 'calling':
      return <StatusBadge status="info" label={t(isSkill ? 'skillActivating' : 'toolRunning')} />
    case 'completed':
      return <DoneMark>{t(isSkill ? 'skillActivated' : 'toolDone')}</DoneMark>
    case 'error':
      return <StatusBadge status="error" label={t('toolFailed')} />
    default:
      return <StatusBadge status="info" label={phase} />
  }
}

function Detail({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <p className="font-medium text-muted-foreground text-xs">{title}</p>
      <LongText>{children}</LongText>
    </div>
  )
}
