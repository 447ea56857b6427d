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
  const { complete, refetch } = useAccountStatus()
  const step = nextAuthStep(session, complete)
  useEffect(() => {
    if (step !== 'connection') fadeSplash()
  }, [step])
  /** The user for whom the children are mounted. Empty if they aren't. */
  const [lastMountedFor, setMountedFor] = useState('')
  const mountedFor = step && lastMountedFor !== session.userId ? '' : session.userId
  if (lastMountedFor !== mountedFor) setMountedFor(mountedFor)
  return (
    <>
      {mountedFor && (
        <Activity key={mountedFor} mode={step ? 'hidden' : 'visible'}>
          {children}
        </Activity>
      )}
      {step && <AuthStepScreen step={step} checkAgain={refetch} />}
    </>
  )
}

function AuthStepScreen({ step, checkAgain }: { step: AuthStep; checkAgain: () => Promise<void> }) {
  switch (step) {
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

  const refetch = async () => {
    const status = await ws.call<{ complete?: boolean } | null>('account.status').catch(() => null)
    setResponse({ userId, complete: status?.complete !== false })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: fetched once per connection
  useEffect(() => {
    if (connected) void refetch()
  }, [connected, userId])

  return { complete: response?.userId === userId ? response.complete : undefined, refetch }
}
