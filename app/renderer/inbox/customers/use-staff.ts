import { type FoundUser, useUserPicker } from '@/foundation/people/use-user-picker'

/** Who may look after a customer: the members of the workspace. */
export function useStaff(): FoundUser[] {
  return useUserPicker('', undefined, 'tenant_user').results
}

export interface StaffChoice {
  /** The name, which is what a customer's record keeps. */
  value: string
  role?: string
}

/** A stored name stays on offer when nobody bears it any more. */
export function staffChoices(staff: readonly FoundUser[], stored: string | undefined): StaffChoice[] {
  const choices = new Map<string, StaffChoice>()
  for (const { id, username, display_name, role } of staff) {
    const value = display_name || username || id
    if (!choices.has(value)) choices.set(value, { value, role })
  }
  if (stored && !choices.has(stored)) choices.set(stored, { value: stored })
  return [...choices.values()]
}
