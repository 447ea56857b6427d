import { useLocation } from 'react-router'
import { hasMinimumRole, type Role, useAuthStore } from '@/foundation/session/auth-store'
import { SIDEBAR_GROUPS, type SidebarEntry, type SidebarGroup } from './sidebar-groups'

/** The groups and entries that the member may see. */
export function useSidebarGroups(): SidebarGroup[] {
  const role = useAuthStore((state) => state.role)
  const isOwner = useAuthStore((state) => state.isOwner)
  return groupsFor(role, isOwner)
}

export function groupsFor(role: Role | '', isOwner: boolean): SidebarGroup[] {
  const mayOpen = (entry: SidebarEntry) =>
    !entry.for || (entry.for === 'owner' ? isOwner : hasMinimumRole(role, 'admin'))
  return SIDEBAR_GROUPS.map(({ label, entries }) => ({
    label,
    entries: entries.filter(mayOpen),
  })).filter((group) => group.entries.length > 0)
}

/** The entry of the shown screen. */
export function useActiveEntry(): SidebarEntry | undefined {
  return entryOf(useLocation().pathname)
}

/** The entry that an address belongs to: of all that lead there the most exact. */
export function entryOf(pathname: string): SidebarEntry | undefined {
  return SIDEBAR_GROUPS.flatMap((group) => group.entries)
    .filter(({ path }) => pathname === path || pathname.startsWith(`${path}/`))
    .sort((a, b) => b.path.length - a.path.length)[0]
}
