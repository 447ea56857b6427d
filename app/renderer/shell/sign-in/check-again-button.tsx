import { useState } from 'react'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Spinner } from '@/foundation/ui/spinner'

export function CheckAgainButton({ check }: { check: () => Promise<unknown> }) {
  const { t } = useTexts('shell')
  const [checking, setChecking] = useState(false)
  const busy = useMinLoading(checking)
  const start = async () => {
    setChecking(true)
    await check().catch(() => {})
    setChecking(false)
  }
  return (
    <Button type="button" size="lg" className="w-full" disabled={busy} onClick={start}>
      {busy && <Spinner className="text-current" />}
      {t('checkAgain')}
    </Button>
  )
}
