import { Activity, type ReactNode, useEffect, useState } from 'react'
import { useWs } from '@/foundation/connection/use-ws'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { useAuthStore } from '@/foundation/session/auth-store'
import { type AuthStep, nextAuthStep } from './auth-steps'
import { Connecting } from './connection/connecting'
import { SignInScreen } from './sign-in/sign-in-screen'
import { fadeSplash } from './splash'

const PairingNotice = lazyWithReload(() => import('./sign-in/pairing-notice'), 'PairingNotice')
const WorkspaceSelection = lazyWithReload(() => import('./sign-in/workspace-selection'), 'WorkspaceSelection')
const AccountNotice = lazyWithReload(() => import('./sign-in/account-notice'), 'AccountNotice')

/**
 * Renders its children once the user is signed in, has a workspace and is connected. Until then it shows the next step
 * to complete. When a session expires, the children stay mounted but hidden, so that the same user finds them unchanged
 * after signing in again. Another user gets new ones.
 */
export function AuthGate({ children }: { children: ReactNode }) {
  const session = useAuthStore()
  const { complete, ask } = useAccountStatus()
  const barrier = nextAuthStep(session, complete)
  useEffect(() => {
    if (barrier !== 'connection') fadeSplash()
  }, [barrier])
  const [admitted, setAdmitted] = useState('')
  const entitled = barrier && admitted !== session.userId ? '' : session.userId
  if (admitted !== entitled) setAdmitted(entitled)
  return (
    <>
      {entitled && (
        <Activity key={entitled} mode={barrier ? 'hidden' : 'visible'}>
          {children}
        </Activity>
      )}
      {barrier && <Obstacle barrier={barrier} checkAgain={ask} />}
    </>
  )
}

function Obstacle({ barrier, checkAgain }: { barrier: AuthStep; checkAgain: () => Promise<void> }) {
  switch (barrier) {
    case 'sign-in':
      return <SignInScreen />
    case 'pairing':
      return <PairingNotice />
    case 'workspace':
      return <WorkspaceSelection />
    case 'connection':
      return <Connecting className="h-dvh" />
    case 'account':
      return <AccountNotice checkAgain={checkAgain} />
  }
}

/**
 * Whether the user's account is complete. Only an explicit `complete: false` counts as incomplete. The result isn't in
 * the query cache, because that is cleared when the workspace changes.
 */
function useAccountStatus() {
  const ws = useWs()
  const userId = useAuthStore((state) => state.userId)
  const connected = useAuthStore((state) => state.connected)
  const [response, setResponse] = useState<{ userId: string; complete: boolean }>()

  const ask = async () => {
    const status = await ws.call<{ complete?: boolean } | null>('account.status').catch(() => null)
    setResponse({ userId, complete: status?.complete !== false })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: fetched once per connection
  useEffect(() => {
    if (connected) void ask()
  }, [connected, userId])

  return { complete: response?.userId === userId ? response.complete : undefined, ask }
}
