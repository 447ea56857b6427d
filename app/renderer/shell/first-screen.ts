import type { Clients } from '@/foundation/connection/clients'
import { afterContent } from '@/foundation/screens/after-content'
import type { AppRouter } from '@/foundation/screens/app-router'
import type { KnownAhead, Screen } from '@/foundation/screens/screen'
import { hasMinimumRole, isStorable, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { useUiStore } from '@/foundation/session/ui-store'

/** Milliseconds for which nothing is drawn while the code of the screen is on its way. */
const PATIENCE = 1000

/** Milliseconds for which an answer may be older than the connection, which tells of changes. */
const OLDEST = 5000

/**
 * Fetches the code of the asked-for screen while the connection is still being made, and what the screen will want to
 * know as soon as it stands. Settles when there is enough to draw.
 */
export async function fetchFirstScreen(router: AppRouter, clients: Clients): Promise<void> {
  askAhead(router, clients)
  const preload = screenOf(router)?.page.preload
  if (!preload) return
  if (isStorable(useAuthStore.getState()))
    await Promise.race([preload(), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
  // Signed out: the code loads while the user enters the password.
  else void afterContent().then(preload)
}

type MemberAhead = Pick<KnownAhead, 'tenantId' | 'canManage'>

function screenOf(router: AppRouter): Screen | undefined {
  return router.state.matches.at(-1)?.route.handle
}

function askAhead(router: AppRouter, { ws, http }: Clients) {
  const [id = ''] = Object.values(router.state.matches.at(-1)?.params ?? {})
  const known = { id: encodeURIComponent(id), pageSize: useUiStore.getState().pageSize }
  const questionsFor = (member: MemberAhead) => {
    const { admin, reads } = screenOf(router) ?? {}
    return reads && (member.canManage || !admin) ? reads({ ...known, ...member }) : []
  }

  // The REST API needs no connection, only a session. What is the same for every member is asked side by side with it.
  const session = useAuthStore.getState()
  const [one, other] = [
    { tenantId: 'one', canManage: true },
    { tenantId: 'other', canManage: false },
  ].map((member) => questionsFor(member).filter((question) => typeof question === 'string'))
  if (isStorable(session) && session.tenantSelected)
    for (const path of one ?? []) if (other?.includes(path)) http.askAhead(path)
  const askedAt = performance.now()

  const ask = () => {
    const { connected, tenantId, role } = useAuthStore.getState()
    if (!connected || !tenantId) return
    stop()
    for (const question of questionsFor({ tenantId, canManage: hasMinimumRole(role, 'admin') })) {
      if (typeof question === 'string') http.askAhead(question)
      else ws.askAhead(...question)
    }
  }
  const stop = useAuthStore.subscribe(ask)

  // An answer that nobody has wanted by now is old once something happens, or the person does something.
  const forget = () => {
    ws.forgetAhead()
    http.forgetAhead()
  }
  ws.on('*', forget)
  ws.subscribe(() => {
    if (ws.status !== 'connected' || performance.now() - askedAt > OLDEST) forget()
  })
  // It belongs to whoever it was asked for.
  onSessionChange(forget)
  for (const action of ['pointerdown', 'keydown']) addEventListener(action, forget, true)
}
