import { Component, type ReactNode } from 'react'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertTitle } from './alert'
import { Button } from './button'

/** Keeps a fault while rendering within its part of the screen. React itself writes the error to the console. */
export class ErrorBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch(error: unknown) {
    const { name, message } = error instanceof Error ? error : { name: '', message: String(error) }
    toast.error(name || translator.t('common:renderError'), message.split('\n')[0])
  }

  override render() {
    return this.state.failed ? <Fallback /> : this.props.children
  }
}

function Fallback() {
  const { t } = useTexts('common')
  return (
    <Alert variant="destructive">
      <AlertTitle>{t('errorBoundary')}</AlertTitle>
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="mt-1.5 w-fit"
        onClick={() => window.location.reload()}
      >
        {t('retry')}
      </Button>
    </Alert>
  )
}
