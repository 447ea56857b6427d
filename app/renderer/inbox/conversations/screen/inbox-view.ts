import type { HandlingMode } from '../inbox-conversation'
import type { InboxListFilter } from '../use-conversations'

/** `zaloGroups` shows only the group chats of personal Zalo accounts. */
export type InboxMode = 'all' | 'zaloGroups'

export const INBOX_TABS = ['all', 'groups', 'awaiting', 'needs_staff', 'mine', 'unread'] as const
export type InboxTab = (typeof INBOX_TABS)[number]

/** The tab, the search and the filters of the conversation list. An empty string means no filter. */
export interface InboxView {
  tab: InboxTab
  search: string
  channelInstanceId: string
  channelType: string
  status: string
  handlingMode: HandlingMode | ''
}

export const WHOLE_INBOX: InboxView = {
  tab: 'all',
  search: '',
  channelInstanceId: '',
  channelType: '',
  status: '',
  handlingMode: '',
}

/** Changes the tab and resets the handling mode. The other filters stay. */
export function withTab(view: InboxView, tab: InboxTab): InboxView {
  return { ...view, tab, handlingMode: handlingModeOf(tab) }
}

/** Clears all filters except the tab and the search. */
export function withoutAdvancedFilters({ tab, search }: InboxView): InboxView {
  return withTab({ ...WHOLE_INBOX, search }, tab)
}

export function countAdvancedFilters({ tab, channelInstanceId, channelType, status, handlingMode }: InboxView): number {
  const ownMode = handlingMode === handlingModeOf(tab) ? '' : handlingMode
  return [channelInstanceId, channelType, status, ownMode].filter(Boolean).length
}

/** Whether filters may be why the list is empty. The tab `groups` doesn't count: an inbox may simply have no groups. */
export function isFiltered({ tab, ...filters }: InboxView): boolean {
  return !['all', 'groups'].includes(tab) || Object.values(filters).some(Boolean)
}

export function toListFilter(view: InboxView, mode: InboxMode): InboxListFilter {
  const { tab, search, channelInstanceId, channelType, status, handlingMode } = view
  const isZaloGroups = mode === 'zaloGroups'
  return {
    search: search || undefined,
    channelInstanceId: channelInstanceId || undefined,
    channelType: isZaloGroups ? 'zalo_personal' : channelType || undefined,
    peerKind: isZaloGroups || tab === 'groups' ? 'group' : undefined,
    status: status || undefined,
    handlingMode: handlingMode || undefined,
    awaitingReply: tab === 'awaiting' || undefined,
    unreadOnly: tab === 'unread' || undefined,
    assignee: tab === 'mine' ? 'me' : undefined,
  }
}

function handlingModeOf(tab: InboxTab): HandlingMode | '' {
  return tab === 'needs_staff' ? 'human' : ''
}
