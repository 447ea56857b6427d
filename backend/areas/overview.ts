import type { AgentsStatus, QuotaUsage } from '@/operations/overview/use-overview-data'
import { defineArea } from '../area'
import { agents } from './agents'

/** How many agents are at work, and how much was asked of them today. */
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
    'quota.usage': ({ workspace }): QuotaUsage => {
      const isNew = workspace.slug !== 'lotus-coffee'
      const window = (used: number, limit: number) => ({ used, limit })
      return {
        entries: isNew
          ? []
          : [
              { userId: 'user-operator', hour: window(12, 60), day: window(85, 100), week: window(210, 600) },
              { userId: 'user-viewer', hour: window(2, 60), day: window(9, 100), week: window(31, 600) },
            ],
        requestsToday: isNew ? 0 : 482,
        uniqueUsersToday: isNew ? 0 : 81,
        inputTokensToday: isNew ? 0 : 1_031_480,
        outputTokensToday: isNew ? 0 : 185_570,
        costToday: isNew ? 0 : 1.98,
      }
    },
  },
})
