import { useLayoutEffect, useRef } from 'react'
import { useNavigate, useParams } from 'react-router'
import { groupInboxPath, inboxPath, ROUTES } from '@/foundation/routes'
import type { InboxMode } from './inbox-view'

/** Which conversation is open: the one that the address names. Another one replaces the address. */
export function useSelection(mode: InboxMode) {
  const selectedId = useParams().id ?? ''
  const navigate = useNavigate()
  const isGroups = mode === 'zaloGroups'
  const listPath = isGroups ? ROUTES.CUSTOMER_GROUP_INBOX : ROUTES.CUSTOMER_INBOX

  const latest = useRef({ selectedId, lastOpened: selectedId, isHere: false })
  useLayoutEffect(() => {
    latest.current = { selectedId, lastOpened: selectedId || latest.current.lastOpened, isHere: true }
    return () => {
      latest.current.isHere = false
    }
  }, [selectedId])

  function select(id: string) {
    if (id === latest.current.selectedId) return
    const path = id ? (isGroups ? groupInboxPath : inboxPath)(id) : listPath
    // Other moves may wait for whatever the page is at; this one answers a click.
    navigate(path, { replace: true, flushSync: true })
  }
  return {
    selectedId,
    listPath,
    select,
    /** Opens the conversation that was closed last, unless something else was done meanwhile. */
    selectAgain: (id: string) => {
      const { selectedId: current, lastOpened, isHere } = latest.current
      if (isHere && !current && lastOpened === id) select(id)
    },
  }
}
