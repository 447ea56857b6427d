import { useEffect } from 'react'
import { useRouteError } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'

/** Shown when the layout itself crashes. Errors of a screen are caught by `ScreenFrame`. */
export function CrashNotice() {
  const { t } = useTexts('common')
  const error = useRouteError()
  useEffect(() => console.error(error), [error])
  return (
    <main role="alert" className="flex h-dvh flex-col items-center justify-center gap-4 p-6 text-center">
      <h1 className="font-medium">{t('errorBoundary')}</h1>
      <Button onClick={() => location.reload()}>{t('retry')}</Button>
    </main>
  )
}
