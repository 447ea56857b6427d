import type { Clients } from '@/foundation/connection/clients'
import { afterContent } from '@/foundation/screens/after-content'
import type { AppRouter } from '@/foundation/screens/app-router'
import type { KnownAhead, Screen } from '@/foundation/screens/screen'
import { hasMinimumRole, isStorable, useAuthStore } from '@/foundation/session/auth-store'
import { useUiStore } from '@/foundation/session/ui-store'

/** Milliseconds for which nothing is drawn while the code of the screen is on its way. */
const PATIENCE = 1000

/**
 * Fetches the code of the asked-for screen while the connection is still being made, and what the screen will want to
 * know as soon as it stands. Settles when there is enough to draw.
 */
export async function fetchFirstScreen(router: AppRouter, clients: Clients): Promise<void> {
  askAhead(router, clients)
  const screen = screenOf(router)
  if (!screen) return
  if (isStorable(useAuthStore.getState()))
    await Promise.race([screen.page.preload(), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
  // It comes while they write their password.
  else void afterContent().then(screen.page.preload)
}

type MemberAhead = Pick<KnownAhead, 'tenantId' | 'canManage'>

function screenOf(router: AppRouter): Screen | undefined {
  return router.state.matches.at(-1)?.route.handle
}

function askAhead(router: AppRouter, { ws, http }: Clients) {
  const [id = ''] = Object.values(router.state.matches.at(-1)?.params ?? {})
  const known = { id: encodeURIComponent(id), pageSize: useUiStore.getState().pageSize }
  const questionsFor = (member: MemberAhead) => screenOf(router)?.reads?.({ ...known, ...member }) ?? []

  // The REST API needs no connection, only a session. What is the same for every member is asked side by side with it.
  const session = useAuthStore.getState()
  const [one, other] = [
    { tenantId: 'one', canManage: true },
    { tenantId: 'other', canManage: false },
  ].map((member) => questionsFor(member).filter((question) => typeof question === 'string'))
  const asked = isStorable(session) && session.tenantSelected ? (one ?? []).filter((path) => other?.includes(path)) : []
  for (const path of asked) http.askAhead(path)

  const ask = () => {
    const { connected, tenantId, role } = useAuthStore.getState()
    if (!connected || !tenantId) return
    stop()
    for (const question of questionsFor({ tenantId, canManage: hasMinimumRole(role, 'admin') })) {
      if (typeof question !== 'string') ws.askAhead(...question)
      else if (!asked.includes(question)) http.askAhead(question)
    }
  }
  const stop = useAuthStore.subscribe(ask)

  // An answer that nobody has wanted by now is old once something happens, or the person does something.
  const forget = () => {
    ws.forgetAhead()
    http.forgetAhead()
  }
  ws.on('*', forget)
  for (const action of ['pointerdown', 'keydown']) addEventListener(action, forget, true)
}
