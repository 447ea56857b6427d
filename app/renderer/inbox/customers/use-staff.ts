import { useState } from 'react'
import { type FoundUser, MAX_RESULTS, useUserPicker } from '@/foundation/people/use-user-picker'
import type { ServerSearch } from '@/foundation/ui/select-search'

/** The members of the workspace, to show the names of staff members. */
export function useStaff(): FoundUser[] {
  return useUserPicker('', undefined, 'tenant_user').results
}

interface StaffChoice {
  /** The name, because customers and orders store it instead of an id. */
  value: string
  role?: string
  account?: string
}

/**
 * The staff members who can be put in charge of a customer or an order. The server searches them if they don't fit into
 * one list.
 */
export function useStaffChoices(stored: string | undefined) {
  const [text, setText] = useState('')
  const areMany = useStaff().length >= MAX_RESULTS
  const { results, loading, isOld } = useUserPicker(text, undefined, 'tenant_user')
  const truncatedAt = results.length >= MAX_RESULTS ? MAX_RESULTS : undefined
  const serverSearch: ServerSearch | undefined = areMany ? { onSearch: setText, isOld, truncatedAt } : undefined
  return { staff: staffChoices(results, stored), loading, serverSearch }
}

/** Includes the stored name even if no member has it any more. */
function staffChoices(staff: readonly FoundUser[], stored: string | undefined): StaffChoice[] {
  const choices = new Map<string, StaffChoice>()
  for (const { id, username, display_name, role } of staff) {
    const value = display_name || username || id
    if (!choices.has(value)) choices.set(value, { value, role, account: display_name ? username || id : undefined })
  }
  if (stored && !choices.has(stored)) choices.set(stored, { value: stored })
  return [...choices.values()]
}
