import { Activity, type ReactNode, useEffect, useState } from 'react'
import { useWs } from '@/foundation/connection/use-ws'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { useAuthStore } from '@/foundation/session/auth-store'
import { type Barrier, firstBarrier } from './admission'
import { Connecting } from './connection/connecting'
import { SignInScreen } from './sign-in/sign-in-screen'
import { fadeSplash } from './splash'

const PairingNotice = lazyWithReload(() => import('./sign-in/pairing-notice'), 'PairingNotice')
const WorkspaceSelection = lazyWithReload(() => import('./sign-in/workspace-selection'), 'WorkspaceSelection')
const AccountNotice = lazyWithReload(() => import('./sign-in/account-notice'), 'AccountNotice')

/**
 * Shows its children to those who may enter, and everybody else what is still to do. Whoever has to sign in again finds
 * them as they were; nobody else does.
 */
export function AdmissionGate({ children }: { children: ReactNode }) {
  const session = useAuthStore()
  const { complete, ask } = useAccountStatus()
  const barrier = firstBarrier(session, complete)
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

function Obstacle({ barrier, checkAgain }: { barrier: Barrier; checkAgain: () => Promise<void> }) {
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
 * Whether the account has all it needs; whatever the backend doesn't call incomplete counts as complete. Kept here and
 * not in the query cache, which is emptied when the workspace changes: the answer belongs to the user.
 */
function useAccountStatus() {
  const ws = useWs()
  const userId = useAuthStore((state) => state.userId)
  const connected = useAuthStore((state) => state.connected)
  const [answer, setAnswer] = useState<{ userId: string; complete: boolean }>()

  const ask = async () => {
    const status = await ws.call<{ complete?: boolean } | null>('account.status').catch(() => null)
    setAnswer({ userId, complete: status?.complete !== false })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each connection
  useEffect(() => {
    if (connected) void ask()
  }, [connected, userId])

  return { complete: answer?.userId === userId ? answer.complete : undefined, ask }
}
