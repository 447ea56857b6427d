import { ArrowLeft, Ellipsis } from 'lucide-react'
import { createContext, type ReactNode, use } from 'react'
import { Link } from 'react-router'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook, buttonClasses } from './button'
import { cn } from './cn'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from './dropdown-menu'
import { IconButton, IconLink } from './icon-button'

interface RecordHeaderProps {
  /** The path of the list that the record belongs to. */
  backTo: string
  backLabel?: string
  name: string
  /** A `RenameForm`, which replaces the name while the user edits it. */
  renaming?: ReactNode
  /** A picture or an icon of 36 px. */
  icon?: ReactNode
  /** A `StatusBadge` next to the name. Only pass it if the status needs attention. */
  status?: ReactNode
  /** A line of small text below the name: key, type, time. */
  details?: ReactNode
  /**
   * `RecordAction`s, with the most used one last. On phones they are in a menu, so render the dialogs that they open
   * elsewhere.
   */
  actions?: ReactNode
  /**
   * Controls that are always visible, such as a select or the save button. On phones a `RecordAction` is reduced to its
   * icon here.
   */
  controls?: ReactNode
  /** Keeps the header visible while the page is scrolled, for long records. */
  pinned?: boolean
}

/** The header of a record's page: a back link, the name, the status and the actions. */
export function RecordHeader(props: RecordHeaderProps) {
  const { backTo, backLabel, name, renaming, icon, status, details, actions, controls, pinned } = props
  const { t } = useTexts('common')
  const back = backLabel ?? t('back')
  const isNarrow = useIsNarrowScreen()
  usePublishRecordName(name)
  return (
    <header
      data-pinned={pinned ? 'top' : undefined}
      className={cn(
        'flex flex-wrap items-center gap-x-3 gap-y-2',
        // On narrow screens only the name is sticky, to leave room for the content.
        pinned && ['max-lg:contents lg:flex-nowrap', PINNED, 'lg:tall:sticky'],
      )}
    >
      <div
        className={cn(
          'flex min-w-0 flex-1 basis-60 items-center gap-3 max-md:items-start',
          isNarrow && 'basis-full',
          // The menu button is higher than the name next to it.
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

/** The background covers the content that scrolls behind the header. */
const PINNED = 'top-0 z-20 bg-background'

/** `RecordAction`s outside a `RecordHeader`. On phones they are in a menu. */
export function RecordActions({ children }: { children: ReactNode }) {
  const { t } = useTexts('common')
  const { isWaiting, waitFor } = usePendingPromise()
  if (!useIsNarrowScreen()) return <div className="flex flex-wrap items-center gap-2">{children}</div>
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={
          <Button
            type="button"
            variant="outline"
            size="icon"
            loading={isWaiting}
            className="-my-2"
            aria-label={t('actions')}
          />
        }
      >
        <Ellipsis />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <MenuContext value={waitFor}>{children}</MenuContext>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** Only set inside the menu. Tracks the promise of an action, because the menu item is unmounted before it settles. */
const MenuContext = createContext<((result: unknown) => void) | undefined>(undefined)

interface RecordActionProps extends ButtonLook {
  icon: ReactNode
  /** The accessible label. */
  label: string
  /** The text next to the icon, by default the label. `null` shows only the icon. */
  text?: ReactNode
  /** The action. While a returned promise is pending, the button shows a spinner. */
  onClick?: () => unknown
  /** The path to open. Replaces `onClick`. */
  to?: string
  /** Disables the action, and is shown as the reason. */
  disabledReason?: string
  loading?: boolean
  className?: string
}

/** An action in the header of a record. */
export function RecordAction({ icon, label, text = label, onClick, to, ...props }: RecordActionProps) {
  const { variant = 'outline', disabledReason, loading, className } = props
  const trackInMenu = use(MenuContext)
  if (trackInMenu)
    return (
      <DropdownMenuItem
        variant={variant === 'destructive-outline' ? 'destructive' : 'default'}
        disabled={!!disabledReason || loading}
        render={to ? <Link to={to} /> : undefined}
        onClick={() => trackInMenu(onClick?.())}
      >
        {icon}
        <span className="min-w-0">
          {label}
          {disabledReason && <span className="block text-xs">{disabledReason}</span>}
        </span>
      </DropdownMenuItem>
    )
  const size = text ? 'default' : 'icon'
  const classes = cn(
    // Otherwise an agent's five touch-size buttons wouldn't fit next to the sidebar of a tablet.
    variant === 'ghost' && 'pointer-coarse:-mx-0.5',
    // A sticky header stays in one line, so its buttons are reduced to their icons next to a sidebar.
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
      <IconLink to={to} label={label} variant={variant} size={size} className={classes}>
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
      loading={loading}
      onClick={() => onClick?.()}
      className={classes}
    >
      {content}
    </IconButton>
  )
}
