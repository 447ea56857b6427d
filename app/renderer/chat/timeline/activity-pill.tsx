import { Brain, Cog, type LucideIcon, PenLine, RotateCw, Shrink, UsersRound, Wrench } from 'lucide-react'
import type { TextValues } from '@/foundation/texts/translator'
import { type Texts, useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import type { ChatActivity } from '../run/chat-store'
import '../message/wobble.css'
import { TypingDots } from './typing-dots'

interface ActivityPillProps {
  activity: ChatActivity | null
  isRunning: boolean
  className?: string
}

/** Shows what the agent is currently doing. */
export function ActivityPill({ activity, isRunning, className }: ActivityPillProps) {
  const { t } = useTexts('chat')
  if (!isRunning && activity?.phase !== 'leader_processing') return null
  if (!activity) {
    return (
      <Pill className={cn(BUSY, className)}>
        <TypingDots />
        {t('activity.thinking')}
      </Pill>
    )
  }
  const { icon: Icon, motion, colour, label } = activityPresentation(activity, t)
  const iteration = activity.iteration ?? 0
  return (
    <Pill className={cn(colour, className)}>
      <Icon aria-hidden className={cn('size-3.5 shrink-0', motion)} />
      <span className="truncate">
        {label}
        {activity.phase !== 'retrying' && iteration > 1 && t('activity.step', { step: iteration })}
      </span>
    </Pill>
  )
}

/** Unknown phases from the server are shown as "working". */
function activityPresentation(activity: ChatActivity, t: Texts<'chat'>['t']): Presentation {
  const { phase, tool, retryAttempt = 0, retryMax = 0 } = activity
  const look = LOOKS[phase] ?? { icon: Cog, motion: 'animate-pulse', colour: BUSY }
  switch (phase) {
    case 'thinking':
      return { ...look, label: t('activity.thinking') }
    case 'tool_exec':
      return { ...look, label: tool ? t('activity.runningTool', { tool }) : t('activity.runningTools') }
    case 'streaming':
      return { ...look, label: t('activity.writing') }
    case 'compacting':
      return { ...look, label: t('activity.compacting') }
    case 'retrying':
      return { ...look, label: t('activity.retrying', { attempt: retryAttempt, max: retryMax } satisfies TextValues) }
    case 'leader_processing':
      return { ...look, label: t('activity.leaderProcessing') }
    default:
      return { ...look, label: t('activity.working') }
  }
}

interface Look {
  icon: LucideIcon
  motion: string
  colour: string
}

interface Presentation extends Look {
  label: string
}

/** The colours of normal activities: only the icon stands out. */
export const BUSY = 'text-muted-foreground [&_svg]:text-brand'

const LOOKS: Record<string, Look | undefined> = {
  thinking: { icon: Brain, motion: 'animate-pulse', colour: BUSY },
  tool_exec: { icon: Wrench, motion: 'animate-wobble', colour: BUSY },
  streaming: { icon: PenLine, motion: '', colour: BUSY },
  compacting: { icon: Shrink, motion: 'animate-pulse', colour: BUSY },
  retrying: { icon: RotateCw, motion: 'animate-spin', colour: 'text-warning' },
  leader_processing: { icon: UsersRound, motion: 'animate-pulse', colour: BUSY },
}

export function Pill({ className, children }: { className?: string; children: React.ReactNode }) {
  return (
    <p
      className={cn(
        'inline-flex h-7 max-w-full items-center gap-2 self-start rounded-full border border-border bg-surface px-3 font-medium text-xs',
        className,
      )}
    >
      {children}
    </p>
  )
}
