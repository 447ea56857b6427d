import { ArrowLeft } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTexts } from '../texts/use-texts'
import { Button } from './button'
import { cn } from './cn'

interface MasterDetailProps {
  list: ReactNode
  /** The details of the selected entry, whose button has `aria-pressed`, or a request to select one. */
  children: ReactNode
  isOpen: boolean
  onBack: () => void
}

/**
 * A list with the details of the selected entry next to it. On phones only one of them is visible, and the details have
 * a back button.
 */
export function MasterDetail({ list, children, isOpen, onBack }: MasterDetailProps) {
  const { t } = useTexts('common')
  const listElement = useRef<HTMLDivElement>(null)

  function goBack() {
    const chosen = listElement.current?.querySelector<HTMLElement>('[aria-pressed="true"]')
    flushSync(onBack)
    const next = chosen?.isConnected ? chosen : listElement.current
    next?.focus()
  }

  return (
    <div className="grid items-start gap-4 md:grid-cols-[17rem_minmax(0,1fr)]">
      <div ref={listElement} tabIndex={-1} className={cn('min-w-0 outline-none', isOpen && 'max-md:hidden')}>
        {list}
      </div>
      <div className={cn('flex min-w-0 flex-col gap-3', !isOpen && 'max-md:hidden')}>
        {isOpen && (
          <Button type="button" variant="ghost" autoFocus className="-ml-3 self-start md:hidden" onClick={goBack}>
            <ArrowLeft />
            {t('back')}
          </Button>
        )}
        {children}
      </div>
    </div>
  )
}
