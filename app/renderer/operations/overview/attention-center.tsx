import { ArrowRight, CircleCheck, Info, TriangleAlert } from 'lucide-react'
import { Link } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Count } from '@/foundation/ui/count'
import { TONE_TEXT_CLASSES } from '@/foundation/ui/tone'
import type { AttentionItem } from './attention'

const ATTENTION_SEVERITY_STYLES = {
  critical: { icon: TriangleAlert, tone: 'danger', badge: 'destructive' },
  warning: { icon: TriangleAlert, tone: 'warning', badge: 'warning' },
  info: { icon: Info, tone: 'info', badge: 'info' },
  success: { icon: CircleCheck, tone: 'success', badge: 'success' },
} as const

export function AttentionCenter({ items }: { items: AttentionItem[] }) {
  const { t } = useTexts('overview')
  const [first] = items
  if (!first) return null
  if (first.id === 'all-good')
    return (
      <p className="flex items-center gap-2 text-sm">
        <CircleCheck aria-hidden className="size-4 text-success" />
        <span className="font-medium">{first.title}</span>
        <span className="text-muted-foreground max-sm:hidden">— {first.description}</span>
      </p>
    )
  return (
    <section className="overflow-hidden rounded-lg border border-border bg-surface">
      <h2 className="border-border border-b px-4 py-2.5 font-semibold text-base">{t('attention.title')}</h2>
      <ul className="divide-y divide-border">
        {items.map(({ id, severity, title, description, count, to, actionLabel }) => {
          const { icon: Icon, tone, badge } = ATTENTION_SEVERITY_STYLES[severity]
          return (
            <li key={id} className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-3">
              <Icon aria-hidden className={cn('size-4 shrink-0', TONE_TEXT_CLASSES[tone])} />
              <div className="min-w-0 flex-1 basis-60">
                <div className="flex flex-wrap items-center gap-2">
                  <h3 className="font-medium">{title}</h3>
                  <Badge variant={badge}>{t(`attention.severity.${severity}`)}</Badge>
                  {count !== undefined && (
                    <Badge variant="outline">
                      <Count value={count} />
                    </Badge>
                  )}
                </div>
                {description && <p className="wrap-anywhere text-muted-foreground text-sm">{description}</p>}
              </div>
              {to && actionLabel && (
                <Link to={to} className={buttonClasses({ variant: 'outline', size: 'sm' })}>
                  {actionLabel}
                  <ArrowRight />
                </Link>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
