import { ArrowLeft, Ellipsis } from 'lucide-react'
import { createContext, type ReactNode, use } from 'react'
import { Link } from 'react-router'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useWaiting } from '@/foundation/hooks/use-waiting'
import { useNamesRecord } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook, buttonClasses } from './button'
import { cn } from './cn'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from './dropdown-menu'
import { IconButton, IconLink } from './icon-button'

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
  /** `RecordAction`s; the most used one last. On a phone they are in a menu: what they open stands elsewhere. */
  actions?: ReactNode
  /** What has to stay in sight: a choice, the button that saves. On a phone a `RecordAction` here is only its icon. */
  controls?: ReactNode
  /** Stays in sight while the record is scrolled, for long records with actions of their own. */
  pinned?: boolean
}

/** The head of every record's screen: the way back, what it is, how it is, and what can be done with it. */
export function RecordHeader(props: RecordHeaderProps) {
  const { backTo, backLabel, name, renaming, icon, status, details, actions, controls, pinned } = props
  const { t } = useTexts('common')
  const back = backLabel ?? t('back')
  const isNarrow = useIsNarrowScreen()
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
          'flex min-w-0 flex-1 basis-60 items-center gap-3 max-md:items-start',
          isNarrow && 'basis-full',
          // The menu is higher than the name beside it.
          pinned && [PINNED, 'max-lg:-my-2 max-lg:py-2 max-lg:tall:sticky max-lg:flex-none'],
        )}
      >
        <Link
          to={backTo}
          aria-label={back}
          title={back}
          className={cn(buttonClasses({ variant: 'ghost', size: 'icon' }), '-mr-1.5 -ml-2 max-md:-my-2')}
        >
          <ArrowLeft />
        </Link>
        {icon}
        <div className="min-w-0 flex-1">
          <div className="flex min-w-0 items-center gap-x-2 max-md:flex-wrap">
            {renaming || (
              <h1
                title={name}
                className="truncate font-semibold text-xl tracking-[-0.01em] max-md:wrap-anywhere max-md:line-clamp-2 max-md:whitespace-normal"
              >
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
        {actions && isNarrow && <RecordActions>{actions}</RecordActions>}
      </div>
      {(controls || (actions && !isNarrow)) && (
        <div className="flex flex-wrap items-center gap-2 max-md:basis-full">
          {controls}
          {!isNarrow && actions}
        </div>
      )}
    </header>
  )
}

/** Covers what scrolls below it, over the whole width of the screen. */
const PINNED = 'top-0 z-20 bg-background'

/** `RecordAction`s in a head of another kind. On a phone they are in a menu. */
export function RecordActions({ children }: { children: ReactNode }) {
  const { t } = useTexts('common')
  const { isWaiting, waitFor } = useWaiting()
  if (!useIsNarrowScreen()) return <div className="flex flex-wrap items-center gap-2">{children}</div>
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={
          <Button
            type="button"
            variant="outline"
            size="icon"
            waits={isWaiting}
            className="-my-2"
            aria-label={t('actions')}
          />
        }
      >
        <Ellipsis />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <MenuOfActions value={waitFor}>{children}</MenuOfActions>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** Within the menu: follows what an action started, since its item is gone by then. */
const MenuOfActions = createContext<((result: unknown) => void) | undefined>(undefined)

interface RecordActionProps extends ButtonLook {
  icon: ReactNode
  /** What it is called. */
  label: string
  /** Beside the icon, where there is room. Its name unless given; none for one of many. */
  text?: ReactNode
  /** What it does. While a returned promise is pending, it shows that it waits. */
  onClick?: () => unknown
  /** The address that it opens instead. */
  to?: string
  /** Why it can't be done now. */
  disabledReason?: string
  waits?: boolean
  className?: string
}

/** What can be done with a record, in its head. */
export function RecordAction({ icon, label, text = label, onClick, to, ...props }: RecordActionProps) {
  const { variant = 'outline', disabledReason, waits, className } = props
  const follow = use(MenuOfActions)
  if (follow)
    return (
      <DropdownMenuItem
        variant={variant === 'destructive-outline' ? 'destructive' : 'default'}
        disabled={!!disabledReason || waits}
        render={to ? <Link to={to} /> : undefined}
        onClick={() => follow(onClick?.())}
      >
        {icon}
        <span className="min-w-0">
          {label}
          {disabledReason && <span className="block text-xs">{disabledReason}</span>}
        </span>
      </DropdownMenuItem>
    )
  const size = text ? 'default' : 'icon'
  // A pinned head keeps to one line, also where the sidebar leaves little room.
  const look = cn(
    // Large enough for fingers, an assistant's five just fit beside the sidebar of a tablet.
    variant === 'ghost' && 'pointer-coarse:-mx-0.5',
    text && 'in-data-pinned:lg:max-xl:w-control in-data-pinned:lg:max-xl:px-0 max-md:w-control max-md:px-0',
    className,
  )
  const content = (
    <>
      {icon}
      {text && <span className="in-data-pinned:lg:max-xl:hidden max-md:hidden">{text}</span>}
    </>
  )
  if (to)
    return (
      <IconLink to={to} label={label} variant={variant} size={size} className={look}>
        {content}
      </IconLink>
    )
  return (
    <IconButton
      tipSide="bottom"
      label={label}
      variant={variant}
      size={size}
      disabledReason={disabledReason}
      waits={waits}
      onClick={() => onClick?.()}
      className={look}
    >
      {content}
    </IconButton>
  )
}
