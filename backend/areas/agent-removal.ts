import { defineArea, Refusal } from '../area'
import { stopRecorded } from '../trace-recorder'
import { agentOf, agents } from './agents'
import { approvals } from './approvals'
import { channels } from './channels'
import { chat } from './chat'
import { cron } from './cron'
import { tracesOf } from './traces'

/** An agent takes with it what the question before its deletion names: it answers nobody then, and runs no jobs. */
export const agentRemoval = defineArea<null>({
  name: 'agent-removal',
  seed: () => null,
  routes: {
    'DELETE /v1/agents/:id': (call) => {
      const { path, of } = call
      const known = of(agents)
      const agent = agentOf(known, path.id)
      if (agent.is_default) throw new Refusal('FAILED_PRECONDITION', 'The default AI assistant cannot be deleted.')
      for (const { trace } of tracesOf(call)) if (trace.agent_id === agent.id) stopRecorded(call, trace.run_id ?? '')
      known.running.delete(agent.id)
      known.agents.splice(known.agents.indexOf(agent), 1)
      const { conversations } = of(chat)
      for (const [key, { agentKey, run }] of conversations) {
        if (agentKey !== agent.agent_key) continue
        run?.stop()
        conversations.delete(key)
      }
      of(approvals).pending = of(approvals).pending.filter(({ agentId }) => agentId !== agent.agent_key)
      of(cron).jobs = of(cron).jobs.filter(({ job }) => job.agentId !== agent.id)
      of(channels).channels = of(channels).channels.filter(
        ({ instance }) => instance.agent_id !== agent.id || instance.is_default,
      )
      return new Response(null, { status: 204 })
    },
  },
})
