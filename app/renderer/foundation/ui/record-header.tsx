import { ArrowLeft } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { useNamesRecord } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from './button'
import { cn } from './cn'
import { IconButton } from './icon-button'

interface RecordHeaderProps {
  /** The address of the list that the record belongs to. */
  backTo: string
  backLabel?: string
  name: string
  /** A `RenameForm` in the place of the name while it is changed. */
  renaming?: ReactNode
  /** A picture or an icon of 36 px. */
  icon?: ReactNode
  /** Only where somebody needs to know: a `StatusBadge` beside the name. */
  status?: ReactNode
  /** A line of small print under the name: key, type, time. */
  details?: ReactNode
  /** Buttons; the most used one last. More than three are `RecordAction`s. */
  actions?: ReactNode
  /** Stays in sight while the record is scrolled, for long records with actions of their own. */
  pinned?: boolean
}

/** The head of every record's screen: the way back, what it is, how it is, and what can be done with it. */
export function RecordHeader(props: RecordHeaderProps) {
  const { backTo, backLabel, name, renaming, icon, status, details, actions, pinned } = props
  const { t } = useTexts('common')
  const back = backLabel ?? t('back')
  useNamesRecord(name)
  return (
    <header
      data-pinned={pinned ? 'top' : undefined}
      className={cn(
        'flex flex-wrap items-center gap-x-3 gap-y-2',
        // In a narrow window only the name stays in sight: the buttons would take the room of what is being read.
        pinned && ['max-lg:contents lg:flex-nowrap', PINNED, 'lg:tall:sticky'],
      )}
    >
      <div
        className={cn(
          'flex min-w-0 flex-1 basis-60 items-center gap-3',
          pinned && [PINNED, 'max-lg:tall:sticky max-lg:flex-none'],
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
        <div className="min-w-0 flex-1">
          <div className="flex min-w-0 items-center gap-2">
            {renaming || (
              <h1 title={name} className="truncate font-semibold text-xl tracking-[-0.01em]">
                {name}
              </h1>
            )}
            {status}
          </div>
          {details && (
            <div className="wrap-anywhere flex min-w-0 flex-wrap items-center gap-x-2 text-muted-foreground text-sm">
              {details}
            </div>
          )}
        </div>
      </div>
      {actions && (
        <div className={cn('flex flex-wrap items-center gap-2 max-sm:basis-full', pinned && 'max-lg:-mt-2')}>
          {actions}
        </div>
      )}
    </header>
  )
}

/** Covers what scrolls below it, over the whole width of the screen. */
const PINNED = 'top-0 z-20 bg-background'

interface RecordActionProps extends Omit<ComponentProps<typeof IconButton>, 'children'> {
  icon: ReactNode
  /** What it is called where its text alone says too little. */
  label: string
  /** Beside the icon, where there is room. */
  text?: string
}

/** One of many actions in a record's head: an icon that its tooltip names, with a text as long as there is room. */
export function RecordAction({ icon, text, className, ...props }: RecordActionProps) {
  return (
    <IconButton
      tipSide="bottom"
      size={text ? 'default' : 'icon'}
      className={cn(
        'text-muted-foreground',
        text && 'max-sm:w-control max-sm:px-0 lg:max-xl:w-control lg:max-xl:px-0',
        className,
      )}
      {...props}
    >
      {icon}
      {text && <span className="max-sm:hidden lg:max-xl:hidden">{text}</span>}
    </IconButton>
  )
}
