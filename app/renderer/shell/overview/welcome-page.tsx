import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { PageHeader } from '@/foundation/ui/page-header'
import { preloadScreen } from '../built-screens'
import { useSidebarGroups } from '../sidebar/use-sidebar-groups'

/** A plain start: every screen the member may open. */
export function WelcomePage() {
  const { t } = useTexts('shell', 'sidebar')
  const { currentTenantName: workspace } = useTenants()
  const groups = useSidebarGroups()
    .map((group) => ({ ...group, entries: group.entries.filter((entry) => entry.path !== ROUTES.OVERVIEW) }))
    .filter((group) => group.entries.length > 0)

  return (
    <div className="flex flex-col gap-7">
      <PageHeader
        title={workspace ? t('welcome.title', { workspace }) : t('welcome.titlePlain')}
        description={t('welcome.description')}
      />
      {groups.map(({ label, entries }) => (
        <section key={label ?? 'top'} className="flex flex-col gap-2.5">
          {label && <h2 className="font-medium text-muted-foreground text-sm">{t(`sidebar:${label}`)}</h2>}
          <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,17rem),1fr))] gap-3">
            {entries.map(({ path, label: name, icon: Icon }) => (
              <li key={path}>
                <Link
                  to={path}
                  onPointerEnter={() => preloadScreen(path)}
                  className="flex items-center gap-3 rounded-lg border border-border bg-surface px-3.5 py-3 transition-colors hover:border-input hover:bg-muted/50"
                >
                  <span className="flex size-8 items-center justify-center rounded-md bg-brand-muted text-brand">
                    <Icon aria-hidden className="size-4" strokeWidth={1.75} />
                  </span>
                  <span className="font-medium text-sm">{t(`sidebar:${name}`)}</span>
                </Link>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
