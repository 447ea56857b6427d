import type { AgentsStatus, QuotaUsage } from '@/operations/overview/use-overview-data'
import { defineArea } from '../area'
import { agents } from './agents'
import { usedToday } from './usage'

/** The number of active agents, and today's usage. */
export const overview = defineArea({
  name: 'overview',
  seed: () => ({}),
  reads: {
    status: ({ of }): AgentsStatus => {
      const known = of(agents).agents
      return {
        agents: known.map(({ id, status }) => ({ id, isRunning: status === 'active' })),
        agentTotal: known.length,
      }
    },
    'quota.usage': (call): QuotaUsage => {
      const isNew = call.workspace.slug !== 'lotus-coffee'
      const today = usedToday(call)
      const window = (used: number, limit: number) => ({ used, limit })
      return {
        entries: isNew
          ? []
          : [
              { userId: 'user-operator', hour: window(12, 60), day: window(85, 100), week: window(210, 600) },
              { userId: 'user-viewer', hour: window(2, 60), day: window(9, 100), week: window(31, 600) },
            ],
        requestsToday: today.requests,
        uniqueUsersToday: today.unique_users,
        inputTokensToday: today.input_tokens,
        outputTokensToday: today.output_tokens,
        costToday: today.cost,
      }
    },
  },
})
