import { Component, type ReactNode } from 'react'
import { useInRouterContext, useLocation } from 'react-router'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertTitle } from './alert'
import { Button } from './button'

/**
 * Shows an error in place of children that fail to render. It tries again when the URL changes, because another record
 * may render without an error. React logs the error to the console.
 */
export function ErrorBoundary({ children }: { children: ReactNode }) {
  // Components can also be rendered without a router, and then there is no URL.
  const Boundary = useInRouterContext() ? UrlBoundary : Catcher
  return <Boundary>{children}</Boundary>
}

function UrlBoundary({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  return <Catcher url={pathname + search}>{children}</Catcher>
}

interface CatcherProps {
  url?: string
  children: ReactNode
}

class Catcher extends Component<CatcherProps, { failed: boolean; url?: string }> {
  override state = { failed: false, url: this.props.url }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  static getDerivedStateFromProps({ url }: CatcherProps, shown: { url?: string }) {
    return url === shown.url ? null : { failed: false, url }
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
