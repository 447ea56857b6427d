import { Menu } from 'lucide-react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Counter } from '../sidebar/sidebar'
import { useActiveEntry, useSidebarGroups } from '../sidebar/use-sidebar-groups'

/**
 * The most used screens on a phone. A button beside them opens the sidebar; in low windows the top bar has that button.
 */
const FAVOURITES: string[] = [ROUTES.OVERVIEW, ROUTES.CHAT, ROUTES.CUSTOMER_INBOX, ROUTES.AGENTS]

const ITEM =
  'relative flex h-14 min-w-0 flex-1 flex-col items-center justify-center gap-0.5 text-[0.6875rem] outline-offset-[-3px] [&_svg]:size-5'

export function BottomBar() {
  const { t } = useTexts('sidebar')
  const openSidebar = useUiStore((state) => state.setMobileSidebarOpen)
  const active = useActiveEntry()
  const entries = useSidebarGroups()
    .flatMap((group) => group.entries)
    .filter((entry) => FAVOURITES.includes(entry.path))

  return (
    <nav
      aria-label={t('shell:frame.quickNavigation')}
      className="hidden shrink-0 border-border border-t bg-surface pb-[env(safe-area-inset-bottom)] max-md:tall:flex"
    >
      {entries.map(({ path, label, icon: Icon, badge }) => {
        const isActive = active?.path === path
        return (
          <Link
            key={path}
            to={path}
            aria-current={isActive ? 'page' : undefined}
            className={cn(ITEM, isActive ? 'font-medium text-brand' : 'text-muted-foreground')}
          >
            <Icon aria-hidden strokeWidth={1.75} />
            <span className="max-w-full truncate px-0.5">{t(label)}</span>
            {badge && (
              <span className="absolute top-0.5 left-1/2 ml-2 flex">
                <Counter kind={badge} />
              </span>
            )}
          </Link>
        )
      })}
      <button type="button" className={cn(ITEM, 'text-muted-foreground')} onClick={() => openSidebar(true)}>
        <Menu aria-hidden strokeWidth={1.75} />
        {t('shell:frame.menu')}
      </button>
    </nav>
  )
}
