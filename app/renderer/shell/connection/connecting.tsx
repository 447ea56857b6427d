import { CloudOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useConnection } from '@/foundation/connection/use-connection'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { lazyComponent } from '@/foundation/screens/lazy-component'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Spinner } from '@/foundation/ui/spinner'

const ERROR_DELAY = 3000

const Refused = lazyComponent(() => import('./refused'), 'Refused')

/** Replaces content that needs the connection: first by a spinner, after 3 seconds by an error with a retry button. */
export function Connecting({ again, className }: { again?: boolean; className?: string }) {
  const { t } = useTexts('shell')
  const { status, rejection } = useConnection()
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), ERROR_DELAY)
    return () => clearTimeout(timer)
  }, [])

  return (
    <div className={cn('flex flex-col items-center justify-center', className)}>
      {isLate && status !== 'connected' ? (
        rejection ? (
          <Refused />
        ) : (
          <Unreachable />
        )
      ) : (
        // The delay of `appear-late` prevents a flash when the connection is fast.
        <div role="status" className="flex appear-late items-center gap-2.5 text-muted-foreground text-sm">
          <Spinner className="size-5" />
          {t(again ? 'connection.reconnecting' : 'connection.connecting')}
        </div>
      )}
    </div>
  )
}

function Unreachable() {
  const { t } = useTexts('shell')
  const { status, retry } = useConnection()
  const isTrying = useMinLoading(status === 'connecting')
  return (
    <div role="alert">
      <EmptyState
        icon={CloudOff}
        title={t('connection.unreachable')}
        description={t('connection.unreachableDescription')}
        action={
          <Button onClick={retry} loading={isTrying} className="min-w-24">
            {t('common:retry')}
          </Button>
        }
      />
    </div>
  )
}
