import { useEffect, useRef } from 'react'
import { NavLink } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { useInboxUnreadCount } from '@/inbox/conversations/use-inbox-unread-count'
import { usePendingPairingCount } from '@/operations/pairing/use-pending-pairing-count'
import { Brand } from '../brand'
import { preloadScreen } from '../preload-screen'
import { CreditBalance } from './credit-balance'
import type { SidebarEntry } from './sidebar-groups'
import { SidebarTooltip } from './sidebar-tooltip'
import { useActiveEntry, useSidebarGroups } from './use-sidebar-groups'

interface SidebarProps {
  /** Shows icons only, with their names in tooltips. */
  collapsed?: boolean
}

export function Sidebar({ collapsed = false }: SidebarProps) {
  const { t } = useTexts('sidebar')
  const groups = useSidebarGroups()
  const active = useActiveEntry()
  const navigation = useRef<HTMLElement>(null)
  // The list is longer than most windows, and the user may have navigated by another link.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the active entry changes or is moved by collapsing
  useEffect(() => {
    navigation.current?.querySelector('[aria-current=page]')?.scrollIntoView({ block: 'nearest' })
  }, [active?.path, collapsed])

  return (
    <div className="flex h-full flex-col">
      <NavLink to={ROUTES.OVERVIEW} aria-label="Tavelmir" className="flex h-12 shrink-0 items-center px-4">
        <Brand compact={collapsed} />
      </NavLink>
      <nav
        ref={navigation}
        aria-label={t('shell:frame.mainNavigation')}
        className={cn(
          'sidebar-scroll flex flex-1 flex-col gap-3.5 overflow-y-auto pt-1.5 pb-4',
          collapsed ? 'px-2 [scrollbar-width:none]' : 'px-2.5',
        )}
      >
        {groups.map(({ label, entries }) => (
          <div key={label ?? 'top'} className={cn(collapsed && label && 'border-border border-t pt-3')}>
            {label && !collapsed && <h2 className="px-2 pb-1 font-medium text-muted-foreground text-xs">{t(label)}</h2>}
            <ul className="flex flex-col gap-px">
              {entries.map((entry) => (
                <li key={entry.path}>
                  <EntryLink entry={entry} collapsed={collapsed} active={entry.path === active?.path} />
                </li>
              ))}
            </ul>
          </div>
        ))}
      </nav>
      <CreditBalance collapsed={collapsed} />
    </div>
  )
}

interface EntryLinkProps extends SidebarProps {
  entry: SidebarEntry
  active: boolean
}

function EntryLink({ entry, collapsed, active }: EntryLinkProps) {
  const { t } = useTexts('sidebar')
  const label = t(entry.label)
  const Icon = entry.icon
  const link = (
    <NavLink
      to={entry.path}
      onPointerEnter={() => preloadScreen(entry.path)}
      onFocus={() => preloadScreen(entry.path)}
      aria-current={active ? 'page' : undefined}
      aria-label={collapsed ? label : undefined}
      className={cn(
        'relative flex h-7.5 scroll-my-4 items-center gap-2.5 rounded-md text-sm transition-colors pointer-coarse:h-11 pointer-coarse:text-base',
        // Collapsing the sidebar must not move the icons.
        collapsed ? 'px-3' : 'px-2',
        entry.nested && !collapsed && 'pl-8.5',
        active ? 'bg-hover font-medium text-foreground' : 'text-muted-foreground hover:bg-muted hover:text-foreground',
      )}
    >
      {!(entry.nested && !collapsed) && (
        <Icon aria-hidden className={cn('size-4 shrink-0', active && 'text-brand')} strokeWidth={1.75} />
      )}
      {!collapsed && <span className="min-w-0 flex-1 truncate">{label}</span>}
      {entry.badge && <Counter kind={entry.badge} dot={collapsed} />}
    </NavLink>
  )
  return collapsed ? <SidebarTooltip text={label}>{link}</SidebarTooltip> : link
}

const COUNTERS = { inbox: InboxCounter, pairing: PairingCounter }

export function Counter({ kind, dot }: { kind: keyof typeof COUNTERS; dot?: boolean }) {
  const Kind = COUNTERS[kind]
  return <Kind dot={dot} />
}

function InboxCounter({ dot }: { dot?: boolean }) {
  const { t } = useTexts('shell')
  const count = useInboxUnreadCount() ?? 0
  return <CountBadge count={count} dot={dot} label={t('frame.unread', { count })} />
}

function PairingCounter({ dot }: { dot?: boolean }) {
  const { t } = useTexts('shell')
  const count = usePendingPairingCount()
  return <CountBadge count={count} dot={dot} label={t('frame.pairing', { count })} />
}

function CountBadge({ count, dot, label }: { count: number; dot?: boolean; label: string }) {
  if (count <= 0) return null
  if (dot) {
    return (
      <span className="absolute top-1.5 right-1.5 size-2 rounded-full bg-brand-solid ring-2 ring-surface">
        <span className="sr-only">{label}</span>
      </span>
    )
  }
  return (
    <span className="rounded-full bg-brand-muted px-1.5 font-medium text-brand text-xs tabular-nums leading-5">
      <span aria-hidden>{count > 999 ? '999+' : count}</span>
      <span className="sr-only">{label}</span>
    </span>
  )
}
