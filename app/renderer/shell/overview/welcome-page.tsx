import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { PageHeader } from '@/foundation/ui/page-header'
import { preloadScreen } from '../built-screens'
import { useSidebarGroups } from '../sidebar/use-sidebar-groups'

/** A plain start: every screen the member may open. */
export function WelcomePage() {
  const { t, tOr } = useTexts('shell', 'sidebar')
  const { currentTenantName: workspace } = useTenants()
  const entries = useSidebarGroups()
    .flatMap(({ label, entries }) => entries.map((entry) => ({ ...entry, group: label })))
    .filter((entry) => entry.path !== ROUTES.OVERVIEW)

  return (
    <div className="flex flex-col gap-6">
      <PageHeader
        title={workspace ? t('welcome.title', { workspace }) : t('welcome.titlePlain')}
        description={t('welcome.description')}
      />
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,17rem),1fr))] gap-3">
        {entries.map(({ path, label, group, icon: Icon }) => (
          <li key={path}>
            <Link
              to={path}
              // Not on entering: after signing in, the pointer rests wherever a card happens to appear.
              onPointerMove={() => preloadScreen(path)}
              className="flex h-full items-start gap-3 rounded-lg border border-border bg-surface p-3.5 transition-colors hover:border-border-strong hover:bg-muted/50"
            >
              <span className="flex size-9 shrink-0 items-center justify-center rounded-md bg-brand-muted text-brand">
                <Icon aria-hidden className="size-4.5" strokeWidth={1.75} />
              </span>
              <span className="flex min-w-0 flex-col gap-0.5">
                <span className="truncate font-medium">{t(`sidebar:${label}`)}</span>
                <span className="text-muted-foreground text-sm">
                  {tOr(`welcome.about.${path.slice(1)}`, group ? t(`sidebar:${group}`) : '')}
                </span>
              </span>
            </Link>
          </li>
        ))}
      </ul>
    </div>
  )
}
