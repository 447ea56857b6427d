import { Component, type ReactNode } from 'react'
import { useInRouterContext, useLocation } from 'react-router'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertTitle } from './alert'
import { Button } from './button'

/**
 * Keeps a fault while rendering within its part of the screen, until another address is shown there: one record that
 * can't be drawn says nothing of the next. React itself writes the error to the console.
 */
export function ErrorBoundary({ children }: { children: ReactNode }) {
  // A control may also be shown by itself, where there are no addresses.
  const Boundary = useInRouterContext() ? AddressBoundary : Catcher
  return <Boundary>{children}</Boundary>
}

function AddressBoundary({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  return <Catcher address={pathname + search}>{children}</Catcher>
}

interface CatcherProps {
  address?: string
  children: ReactNode
}

class Catcher extends Component<CatcherProps, { failed: boolean; address?: string }> {
  override state = { failed: false, address: this.props.address }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  static getDerivedStateFromProps({ address }: CatcherProps, shown: { address?: string }) {
    return address === shown.address ? null : { failed: false, address }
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
