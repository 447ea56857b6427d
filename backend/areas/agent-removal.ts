import { defineArea, Refusal } from '../area'
import { agentOf, agents } from './agents'
import { channels } from './channels'
import { chat } from './chat'
import { cron } from './cron'

/** An agent takes with it what the question before its deletion names: it answers nobody then, and runs no jobs. */
export const agentRemoval = defineArea<null>({
  name: 'agent-removal',
  seed: () => null,
  routes: {
    'DELETE /v1/agents/:id': ({ path, of }) => {
      const known = of(agents)
      const agent = agentOf(known, path.id)
      if (agent.is_default) throw new Refusal('FAILED_PRECONDITION', 'The default AI assistant cannot be deleted.')
      known.running.delete(agent.id)
      known.agents.splice(known.agents.indexOf(agent), 1)
      const { conversations } = of(chat)
      for (const [key, { agentKey, run }] of conversations) {
        if (agentKey !== agent.agent_key) continue
        run?.stop()
        conversations.delete(key)
      }
      of(cron).jobs = of(cron).jobs.filter(({ job }) => job.agentId !== agent.id)
      of(channels).channels = of(channels).channels.filter(
        ({ instance }) => instance.agent_id !== agent.id || instance.is_default,
      )
      return new Response(null, { status: 204 })
    },
  },
})
