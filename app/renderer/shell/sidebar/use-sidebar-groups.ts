import { useLocation } from 'react-router'
import { type Rights, useRights } from '@/foundation/session/use-rights'
import { SIDEBAR_GROUPS, type SidebarEntry, type SidebarGroup } from './sidebar-groups'

/** The groups and entries that the member may see. */
export function useSidebarGroups(): SidebarGroup[] {
  return groupsFor(useRights())
}

export function groupsFor({ isOwner, canManage }: Rights): SidebarGroup[] {
  const mayOpen = (entry: SidebarEntry) => !entry.for || (entry.for === 'owner' ? isOwner : canManage)
  return SIDEBAR_GROUPS.map(({ label, entries }) => ({
    label,
    entries: entries.filter(mayOpen),
  })).filter((group) => group.entries.length > 0)
}

/** The entry of the current screen. */
export function useActiveEntry(): SidebarEntry | undefined {
  return entryOf(useLocation().pathname)
}

/** The most specific entry whose path matches. */
export function entryOf(pathname: string): SidebarEntry | undefined {
  return SIDEBAR_GROUPS.flatMap((group) => group.entries)
    .filter(({ path }) => pathname === path || pathname.startsWith(`${path}/`))
    .sort((a, b) => b.path.length - a.path.length)[0]
}
