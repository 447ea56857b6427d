import { Suspense, useState } from 'react'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { AccountButton } from './account-button'

const AccountMenu = lazyWithReload(() => import('./account-menu'), 'AccountMenu')

/** The account menu. Its code is too heavy for the first load, so it loads when the button is hovered or focused. */
export function AccountControl() {
  const [wanted, setWanted] = useState(false)
  const button = (
    <AccountButton onPointerEnter={AccountMenu.preload} onFocus={AccountMenu.preload} onClick={() => setWanted(true)} />
  )
  if (!wanted) return button
  return (
    <Suspense fallback={button}>
      <AccountMenu />
    </Suspense>
  )
}
