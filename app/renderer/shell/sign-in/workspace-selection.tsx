import { ChevronRight } from 'lucide-react'
import { refetchTenants } from '@/foundation/connection/connect-with-session'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { WorkspaceBadge } from '../account/workspace-badge'
import { AuthLayout } from './auth-layout'
import { CheckAgainButton } from './check-again-button'
import { SignOutButton } from './sign-out-button'

/** Lets the user choose a workspace, or explains that there is none. */
export function WorkspaceSelection() {
  const { t } = useTexts('shell')
  const { availableTenants: tenants, chooseTenant } = useAuthStore()
  if (tenants.length === 0) return <NoWorkspace />
  return (
    <AuthLayout title={t('workspaces.title')} description={t('workspaces.description')}>
      <ul className="-mx-2 flex max-h-[50dvh] flex-col gap-1 overflow-y-auto px-2">
        {tenants.map(({ id, slug, name }) => (
          <li key={id}>
            <button
              type="button"
              onClick={() => chooseTenant(slug)}
              className="flex w-full items-center gap-3 rounded-lg border border-border px-3 py-2.5 text-left transition-colors hover:border-border-strong hover:bg-muted"
            >
              <WorkspaceBadge name={name || slug} />
              <span className="min-w-0 flex-1 truncate font-medium">{name || slug}</span>
              <ChevronRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
            </button>
          </li>
        ))}
      </ul>
      <SignOutButton />
    </AuthLayout>
  )
}

function NoWorkspace() {
  const { t } = useTexts('shell')
  const ws = useWs()
  return (
    <AuthLayout title={t('workspaces.none')} description={t('workspaces.noneDescription')}>
      <div className="flex flex-col gap-1.5">
        <CheckAgainButton check={() => refetchTenants(useAuthStore, ws)} />
        <SignOutButton />
      </div>
    </AuthLayout>
  )
}
