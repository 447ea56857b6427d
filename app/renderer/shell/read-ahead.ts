import type { Clients } from '@/foundation/connection/clients'
import type { AppRouter } from '@/foundation/screens/app-router'
import type { Screen } from '@/foundation/screens/screen'
import { hasMinimumRole, useAuthStore } from '@/foundation/session/auth-store'
import { useUiStore } from '@/foundation/session/ui-store'

/**
 * Asks what the first screen will want to know as soon as the connection stands: nothing is drawn by then, and the page
 * itself may not be here yet.
 */
export function readAhead(router: AppRouter, { ws, http }: Clients) {
  const ask = () => {
    const { connected, tenantId, role } = useAuthStore.getState()
    if (!connected || !tenantId) return
    stop()
    const { params, route } = router.state.matches.at(-1) ?? {}
    const { reads }: Partial<Screen> = route?.handle ?? {}
    const [id = ''] = Object.values(params ?? {})
    const known = {
      id: encodeURIComponent(id),
      tenantId,
      canManage: hasMinimumRole(role, 'admin'),
      pageSize: useUiStore.getState().pageSize,
    }
    for (const question of reads?.(known) ?? []) {
      if (typeof question === 'string') http.askAhead(question)
      else ws.askAhead(...question)
    }
  }
  const stop = useAuthStore.subscribe(ask)
  ask()

  // What the screen didn't want after all would be old by the time that somebody does.
  const forget = () => {
    ws.forgetAhead()
    http.forgetAhead()
  }
  for (const action of ['pointerdown', 'keydown']) addEventListener(action, forget, { capture: true, once: true })
}
