import { ChevronDown, TriangleAlert, Wrench, Zap } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { ToolDetail } from './chat-message'
import { DebugScreenshot, useDebugScreenshot } from './message/debug-screenshot'
import './message/wobble.css'
import { humanizeToolName, TOOL_LABEL_KEYS, toolCallSubtitle } from './message/tool-call-texts'

/** One call of a tool: what it did, and on request with what and what came of it. `compact` is for rows inside a card. */
export function ToolCallEntry({ entry, compact = false }: { entry: ToolDetail; compact?: boolean }) {
  const { t } = useTexts('common')
  const [isOpen, setIsOpen] = useState(false)
  const detailId = useId()
  const isSkill = entry.name === 'use_skill'
  const label = useToolLabel(entry)
  const subtitle = toolCallSubtitle(entry.arguments)
  const screenshotAddress = entry.uiArtifacts?.find(({ kind }) => kind === 'debug_screenshot')?.view_url
  const screenshot = useDebugScreenshot(screenshotAddress)
  const error = entry.phase === 'error' ? entry.errorContent : undefined
  const isExpandable = Boolean(entry.arguments || entry.result || screenshotAddress || error)

  return (
    <div className={cn(!compact && 'rounded-lg border border-border bg-surface shadow-sm')}>
      <button
        type="button"
        disabled={!isExpandable}
        aria-expanded={isExpandable ? isOpen : undefined}
        aria-controls={isOpen ? detailId : undefined}
        onClick={() => setIsOpen(!isOpen)}
        className="flex min-h-11 w-full items-center gap-2.5 rounded-lg px-3 py-2 text-left enabled:hover:bg-muted/60"
      >
        <span
          className={cn(
            'flex size-7 shrink-0 items-center justify-center rounded-md [&_svg]:size-3.5',
            iconTint(entry.phase, isSkill),
          )}
        >
          <ToolPhaseIcon phase={entry.phase} isSkill={isSkill} />
        </span>
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium text-sm">{label}</span>
          {subtitle && <span className="block truncate text-muted-foreground text-xs">{subtitle}</span>}
        </span>
        <ToolPhaseBadge phase={entry.phase} isSkill={isSkill} />
        {isExpandable && (
          <ChevronDown
            aria-hidden
            className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
          />
        )}
      </button>
      {isOpen && isExpandable && (
        <div id={detailId} className="flex flex-col gap-3 px-3 pt-1 pb-3 sm:pl-12.5">
          {!isSkill && label !== entry.name && (
            <p className="break-all text-muted-foreground text-sm [font-variant-caps:small-caps]">{entry.name}</p>
          )}
          {error && (
            <p
              // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
              tabIndex={0}
              className="max-h-64 overflow-auto whitespace-pre-wrap break-words text-danger text-sm"
            >
              {error}
            </p>
          )}
          {entry.arguments && Object.keys(entry.arguments).length > 0 && (
            <Detail title={t('toolArguments')}>{JSON.stringify(entry.arguments, null, 2)}</Detail>
          )}
          {entry.result && entry.result !== error && <Detail title={t('toolResult')}>{entry.result}</Detail>}
          {screenshotAddress && <DebugScreenshot {...screenshot} />}
        </div>
      )}
    </div>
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

function iconTint(phase: string, isSkill: boolean): string {
  if (phase === 'error') return 'bg-danger-muted text-danger'
  if (phase !== 'completed') return 'bg-brand-muted text-brand'
  return isSkill ? 'bg-warning-muted text-warning' : 'bg-success-muted text-success'
}

export function ToolPhaseIcon({ phase, isSkill }: { phase: string; isSkill: boolean }) {
  if (phase === 'error') return <TriangleAlert aria-hidden />
  const Icon = isSkill ? Zap : Wrench
  const motion = { calling: isSkill ? 'animate-pulse' : 'animate-wobble', completed: '' }[phase]
  return <Icon aria-hidden className={motion ?? 'text-muted-foreground'} />
}

export function ToolPhaseBadge({ phase, isSkill }: { phase: string; isSkill: boolean }) {
  const { t } = useTexts('common')
  switch (phase) {
    case 'calling':
      return <StatusBadge status="info" label={t(isSkill ? 'skillActivating' : 'toolRunning')} />
    case 'completed':
      return <StatusBadge status="success" label={t(isSkill ? 'skillActivated' : 'toolDone')} />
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
      <pre
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        className="max-h-64 overflow-auto whitespace-pre-wrap break-words rounded-md bg-muted px-3 py-2 font-mono text-xs leading-4.5"
      >
        {children}
      </pre>
    </div>
  )
}
