import { ArrowRight, BookOpen, Bot, CircleCheck, type LucideIcon, MessageSquare, Radio, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import type { OverviewData } from './use-overview-data'

interface OnboardingStep {
  id: 'createAgent' | 'addKnowledge' | 'connectChannels' | 'testChat'
  to: string
  icon: LucideIcon
  /** Undefined if the app can't determine it. */
  isCompleted?: boolean
}

/** The first steps in a new workspace. Hidden once they are completed or dismissed. */
export function OnboardingChecklist({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const [isDismissed, setDismissed] = useState(readDismissed)
  const steps = stepsOf(data)
  const counted = steps.filter(({ isCompleted }) => isCompleted !== undefined)
  const completed = counted.filter(({ isCompleted }) => isCompleted).length
  const percent = Math.round((completed / counted.length) * 100)
  const isKnown = !data.loading && data.status && data.quota
  // Hidden until the app knows which steps are completed.
  if (isDismissed || !isKnown || completed === counted.length) return null

  function dismiss() {
    safeLocalStorage.setItem(STORAGE_KEYS.ONBOARDING_DISMISSED, 'true')
    setDismissed(true)
  }

  return (
    <section className="flex flex-col gap-4 rounded-lg border border-border bg-surface p-4">
      <div className="flex items-start justify-between gap-3">
        <div>
          <h2 className="flex items-center gap-2 font-semibold text-base">
            <Sparkles aria-hidden className="size-4 text-brand" />
            {t('gettingStarted.title')}
          </h2>
          <p className="text-muted-foreground text-sm">{t('gettingStarted.description')}</p>
        </div>
        <Button type="button" variant="ghost" size="sm" title={t('gettingStarted.dismiss')} onClick={dismiss}>
          {t('gettingStarted.dismiss')}
        </Button>
      </div>
      <div className="flex flex-col gap-1.5 text-sm">
        <div className="flex justify-between gap-3 tabular-nums">
          <span>{t('gettingStarted.progress', { completed, total: counted.length })}</span>
          <span>{percent}%</span>
        </div>
        <div aria-hidden className="h-1.5 overflow-hidden rounded-full bg-muted">
          <div className="h-full rounded-full bg-primary" style={{ width: `${percent}%` }} />
        </div>
      </div>
      <ol className="grid grid-cols-1 gap-3 md:grid-cols-2">
        {steps.map(({ id, to, icon: Icon, isCompleted }) => (
          <li key={id} className="flex items-center gap-3 rounded-md border border-border px-3 py-2.5">
            {isCompleted ? (
              <CircleCheck aria-hidden className="size-5 shrink-0 text-success" />
            ) : (
              <Icon aria-hidden className="size-5 shrink-0 text-muted-foreground" />
            )}
            <div className="min-w-0 flex-1">
              <h3 className={cn('font-medium text-sm', isCompleted && 'text-muted-foreground line-through')}>
                {t(`gettingStarted.${id}.title`)}
              </h3>
              <p className="text-muted-foreground text-xs max-sm:hidden">{t(`gettingStarted.${id}.description`)}</p>
            </div>
            <Link to={to} className={buttonClasses({ variant: isCompleted ? 'ghost' : 'outline', size: 'sm' })}>
              {t(`gettingStarted.${id}.action`)}
              <ArrowRight />
            </Link>
          </li>
        ))}
      </ol>
    </section>
  )
}

function stepsOf({ status, channels, channelInstances, quota, traces }: OverviewData): OnboardingStep[] {
  const agentCount = status?.agentTotal ?? status?.agents?.length ?? 0
  const channelCount = channelInstances?.length || Object.keys(channels ?? {}).length
  const activityCount = (quota?.requestsToday ?? 0) + traces.length
  return [
    { id: 'createAgent', to: ROUTES.AGENTS, icon: Bot, isCompleted: agentCount > 0 },
    { id: 'addKnowledge', to: ROUTES.KNOWLEDGE, icon: BookOpen },
    { id: 'connectChannels', to: ROUTES.CHANNELS, icon: Radio, isCompleted: channelCount > 0 },
    { id: 'testChat', to: ROUTES.CHAT, icon: MessageSquare, isCompleted: activityCount > 0 },
  ]
}

const readDismissed = () => safeLocalStorage.getItem(STORAGE_KEYS.ONBOARDING_DISMISSED) === 'true'
