import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { type Change, useChange } from '@/foundation/data/use-change'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import type { ConversationSummarySettings } from './conversation-summary'

const ADDRESS = '/v1/customer-inbox/summarize-settings'

/** What the server may leave out: what is off, 0 or as the product has it. Without any answer there is a budget. */
const DEFAULTS: ConversationSummarySettings = {
  enabled: false,
  mode: 'message_count',
  message_threshold: 20,
  interval_minutes: 30,
  full_refresh_rounds: 10,
  daily_budget: 0,
}

type SettingsOver = (stored: ConversationSummarySettings) => ConversationSummarySettings

export type SaveConversationSummary = Change<SettingsOver, unknown>

/** The workspace's policy, for its owners and admins only. */
export function useConversationSummarySettings() {
  const http = useHttp()
  const tenantId = useAuthStore((state) => state.tenantId)
  const { canManage: isAdmin } = useRights()
  const queryKey = [...queryKeys.config.all, 'conversation-summary', tenantId]
  const load = async (): Promise<ConversationSummarySettings> => ({
    ...DEFAULTS,
    ...withoutNulls(
      (await http.get<Partial<ConversationSummarySettings> | undefined>(ADDRESS)) ?? { daily_budget: 100 },
    ),
  })
  const query = useQuery({
    queryKey,
    queryFn: load,
    enabled: isAdmin && tenantId !== '',
    staleTime: 60_000,
  })
  /** The whole policy is replaced: `settingsOver` gets it as it is stored by then. */
  const save = useChange({
    send: async (settingsOver: SettingsOver) => http.put(ADDRESS, settingsOver(await load())),
    writes: ['conversation-summary'],
    stale: [queryKey],
    // Told beside the button.
    failed: false,
  })
  return { query, isAdmin, save }
}
