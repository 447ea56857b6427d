import { CircleAlert } from 'lucide-react'
import { signOut } from '@/foundation/connection/sign-out'
import { useConnection } from '@/foundation/connection/use-connection'
import { describeError } from '@/foundation/errors/describe-error'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { EmptyState } from '@/foundation/ui/empty-state'
import { useConfirmLeaveSession } from '../account/use-confirm-leave-session'

/** Shown when the server is reachable but rejects this user or workspace. It gives the reason and the ways to go on. */
export function Refused() {
  const { t } = useTexts('shell')
  const { status, rejection, retry } = useConnection()
  const { tenantSelected, leaveTenant } = useAuthStore()
  const { leave, confirmation } = useConfirmLeaveSession()
  const isTrying = useMinLoading(status === 'connecting')
  return (
    <div role="alert">
      <EmptyState
        icon={CircleAlert}
        title={t('connection.refused')}
        description={describeError(rejection)}
        action={
          <>
            <Button type="button" loading={isTrying} onClick={retry}>
              {t('common:retry')}
            </Button>
            {tenantSelected && (
              <Button type="button" variant="outline" onClick={() => leave(leaveTenant)}>
                {t('connection.otherWorkspace')}
              </Button>
            )}
            <Button type="button" variant="outline" onClick={() => leave(() => void signOut())}>
              {t('signOut')}
            </Button>
          </>
        }
      />
      {confirmation}
    </div>
  )
}
