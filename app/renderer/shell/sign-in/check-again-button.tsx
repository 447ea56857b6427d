import { useState } from 'react'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'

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
    <Button type="button" size="lg" className="w-full" loading={busy} onClick={start}>
      {t('checkAgain')}
    </Button>
  )
}
