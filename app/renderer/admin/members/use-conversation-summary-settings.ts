import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { type AppMutation, useAppMutation } from '@/foundation/data/use-app-mutation'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import type { ConversationSummarySettings } from './conversation-summary'

const PATH = '/v1/customer-inbox/summarize-settings'

/** The server may omit settings that are off, 0 or at their default. Only an empty response means a budget of 100. */
const DEFAULTS: ConversationSummarySettings = {
  enabled: false,
  mode: 'message_count',
  message_threshold: 20,
  interval_minutes: 30,
  full_refresh_rounds: 10,
  daily_budget: 0,
}

type BuildSettings = (stored: ConversationSummarySettings) => ConversationSummarySettings

export type SaveConversationSummary = AppMutation<BuildSettings, unknown>

/** The workspace's settings for automatic summaries, only for owners and admins. */
export function useConversationSummarySettings() {
  const http = useHttp()
  const tenantId = useAuthStore((state) => state.tenantId)
  const { canManage: isAdmin } = useRights()
  const queryKey = [...queryKeys.config.all, 'conversation-summary', tenantId]
  const load = async (): Promise<ConversationSummarySettings> => ({
    ...DEFAULTS,
    ...withoutNulls((await http.get<Partial<ConversationSummarySettings> | undefined>(PATH)) ?? { daily_budget: 100 }),
  })
  const query = useQuery({
    queryKey,
    queryFn: load,
    enabled: isAdmin && tenantId !== '',
    staleTime: 60_000,
  })
  /** The request replaces all settings, so `buildSettings` gets the latest stored ones. */
  const save = useAppMutation({
    mutationFn: async (buildSettings: BuildSettings) => http.put(PATH, buildSettings(await load())),
    writes: ['conversation-summary'],
    invalidates: [queryKey],
    // The form shows the error.
    errorToast: false,
  })
  return { query, isAdmin, save }
}
