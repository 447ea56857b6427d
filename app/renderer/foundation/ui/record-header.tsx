import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useNamesRecord } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from './button'
import { cn } from './cn'

interface RecordHeaderProps {
  /** The address of the list that the record belongs to. */
  backTo: string
  backLabel?: string
  name: string
  /** A picture or an icon of 36 px. */
  icon?: ReactNode
  /** Only where somebody needs to know: a `StatusBadge` beside the name. */
  status?: ReactNode
  /** A line of small print under the name: key, type, time. */
  details?: ReactNode
  /** Buttons; the most used one last. */
  actions?: ReactNode
  /** Stays in sight while the record is scrolled, for long records with actions of their own. */
  pinned?: boolean
}

/** The head of every record's screen: the way back, what it is, how it is, and what can be done with it. */
export function RecordHeader({ backTo, backLabel, name, icon, status, details, actions, pinned }: RecordHeaderProps) {
  const { t } = useTexts('common')
  const back = backLabel ?? t('back')
  useNamesRecord(name)
  return (
    <header
      className={cn(
        'flex flex-wrap items-center gap-x-3 gap-y-2',
        pinned && '[@media(min-height:40rem)]:sticky top-0 z-20 -mx-2 bg-background px-2 py-2',
      )}
    >
      <Link
        to={backTo}
        aria-label={back}
        title={back}
        className={cn(buttonClasses({ variant: 'ghost', size: 'icon' }), '-mr-1.5 -ml-2')}
      >
        <ArrowLeft />
      </Link>
      {icon}
      <div className="min-w-0 flex-1 basis-40">
        <div className="flex min-w-0 items-center gap-2">
          <h1 title={name} className="truncate font-semibold text-xl tracking-[-0.01em]">
            {name}
          </h1>
          {status}
        </div>
        {details && (
          <div className="flex min-w-0 flex-wrap items-center gap-x-2 text-muted-foreground text-sm">{details}</div>
        )}
      </div>
      {actions && <div className="flex flex-wrap items-center gap-2 max-sm:basis-full">{actions}</div>}
    </header>
  )
}
