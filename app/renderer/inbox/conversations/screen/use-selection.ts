import { useLayoutEffect, useRef } from 'react'
import { useNavigate, useParams } from 'react-router'
import { groupInboxPath, inboxPath, ROUTES } from '@/foundation/routes'
import type { InboxMode } from './inbox-view'

/** The open conversation is the one in the URL. Opening another one replaces the history entry. */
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
    // Responds to the click right away. Without `flushSync`, the update is a transition, which may be delayed.
    navigate(path, { replace: true, flushSync: true })
  }
  return {
    selectedId,
    listPath,
    select,
    /**
     * Reopens the conversation that was closed last, unless the user has opened another one or left the screen since.
     */
    selectAgain: (id: string) => {
      const { selectedId: current, lastOpened, isHere } = latest.current
      if (isHere && !current && lastOpened === id) select(id)
    },
  }
}
