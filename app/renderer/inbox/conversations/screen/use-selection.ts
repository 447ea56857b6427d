import { useEffect, useRef } from 'react'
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
  useEffect(() => {
    latest.current = { selectedId, lastOpened: selectedId || latest.current.lastOpened, isHere: true }
    return () => {
      latest.current.isHere = false
    }
  }, [selectedId])

  const select = (id: string) => {
    if (id !== selectedId) navigate(id ? (isGroups ? groupInboxPath : inboxPath)(id) : listPath, { replace: true })
  }
  return {
    selectedId,
    listPath,
    select,
    /** Opens the conversation that was closed last, unless something else was done meanwhile. */
    selectAgain: (id: string) => {
      const { selectedId: current, lastOpened, isHere } = latest.current
      if (isHere && !current && lastOpened === id)
        navigate((isGroups ? groupInboxPath : inboxPath)(id), { replace: true })
    },
  }
}
