import type { ActivityLogEntry } from '@/operations/activity/use-activity-log'
import { defineArea, pageOf } from '../area'
import { sampleActivity } from '../samples/activity'

/** The activity log of the workspace, newest first. */
export const activity = defineArea<{ logs: ActivityLogEntry[] }>({
  name: 'activity',
  seed: ({ slug }) => ({ logs: slug === 'lotus-coffee' ? sampleActivity() : [] }),
  routes: {
    'GET /v1/activity': ({ state, query }) => {
      const found = state.logs.filter((entry) =>
        (['action', 'entity_type', 'actor_id'] as const).every(
          (name) => (query.get(name) || entry[name]) === entry[name],
        ),
      )
      return { logs: pageOf(found, query, 50), total: found.length }
    },
  },
})
