import { Menu, PanelLeft } from 'lucide-react'
import { Link } from 'react-router'
import { useRecordName } from '@/foundation/screens/record-name'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { AccountControl } from '../account/account-control'
import { BrandMark } from '../brand'
import { SIDEBAR_GROUPS } from '../sidebar/sidebar-groups'
import { useActiveEntry } from '../sidebar/use-sidebar-groups'

export function TopBar() {
  return (
    <header className="flex h-12 shrink-0 items-center gap-2 border-border border-b bg-surface pr-2 pl-3 md:pl-2">
      <SidebarToggle />
      <MenuButton />
      <BrandMark className="hidden size-6 max-md:tall:block" />
      <Breadcrumbs />
      <AccountControl />
    </header>
  )
}

function SidebarToggle() {
  const { t } = useTexts('shell')
  const collapsed = useUiStore((state) => state.sidebarCollapsed)
  const setCollapsed = useUiStore((state) => state.setSidebarCollapsed)
  const label = t(collapsed ? 'frame.expandSidebar' : 'frame.collapseSidebar')
  return (
    <Button
      type="button"
      variant="ghost"
      size="icon"
      className="text-muted-foreground max-md:hidden"
      aria-label={label}
      // A native tooltip, because the code of `Tooltip` is too heavy for the first load.
      title={label}
      aria-expanded={!collapsed}
      onClick={() => setCollapsed(!collapsed)}
    >
      <PanelLeft />
    </Button>
  )
}

/** Opens the sidebar in low windows, which have no room for the bottom bar. */
function MenuButton() {
  const { t } = useTexts('shell')
  const openSidebar = useUiStore((state) => state.setMobileSidebarOpen)
  return (
    <Button
      type="button"
      variant="ghost"
      size="icon"
      className="tall:hidden text-muted-foreground md:hidden"
      aria-label={t('frame.menu')}
      onClick={() => openSidebar(true)}
    >
      <Menu />
    </Button>
  )
}

/** Breadcrumbs of the current screen. On the page of a record, a link leads back to the list. */
function Breadcrumbs() {
  const { t } = useTexts('sidebar')
  const active = useActiveEntry()
  const record = useRecordName((state) => state.name)
  const group = SIDEBAR_GROUPS.find((one) => one.entries.some((entry) => entry.path === active?.path))
  if (!active) return <div className="flex-1" />
  return (
    <p className="flex min-w-0 flex-1 items-center gap-1.5 text-sm">
      {group?.label && (
        <>
          <span className="truncate text-muted-foreground max-md:hidden">{t(group.label)}</span>
          <Slash className="max-md:hidden" />
        </>
      )}
      {record ? (
        <>
          <Link to={active.path} className="shrink-0 text-muted-foreground hover:text-foreground">
            {t(active.label)}
          </Link>
          <Slash />
          <span className="truncate font-medium">{record}</span>
        </>
      ) : (
        <span className="truncate font-medium">{t(active.label)}</span>
      )}
    </p>
  )
}

function Slash({ className }: { className?: string }) {
  return (
    <span aria-hidden className={cn('text-muted-foreground/60', className)}>
      /
    </span>
  )
}
