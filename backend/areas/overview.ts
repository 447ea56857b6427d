import type { AgentsStatus, QuotaUsage } from '@/operations/overview/use-overview-data'
import { defineArea } from '../area'
import { agents } from './agents'
import { usedToday } from './usage'

/** The number of active agents, and today's usage. */
export const overview = defineArea({
  name: 'overview',
  seed: () => ({}),
  reads: {
    status: ({ stateOf }): AgentsStatus => {
      const allAgents = stateOf(agents).agents
      return {
        agents: allAgents.map(({ id, status }) => ({ id, isRunning: status === 'active' })),
        agentTotal: allAgents.length,
      }
    },
    'quota.usage': (call): QuotaUsage => {
      const isNew = call.workspace.slug !== 'lotus-coffee'
      const today = usedToday(call)
      const quota = (used: number, limit: number) => ({ used, limit })
      return {
        entries: isNew
          ? []
          : [
              { userId: 'user-operator', hour: quota(12, 60), day: quota(85, 100), week: quota(210, 600) },
              { userId: 'user-viewer', hour: quota(2, 60), day: quota(9, 100), week: quota(31, 600) },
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
