import { defineArea, Refusal } from '../area'
import { endRunningTrace } from '../trace-recorder'
import { agentOf, agents } from './agents'
import { approvals } from './approvals'
import { channels } from './channels'
import { chat, deleteConversation } from './chat'
import { cron } from './cron'
import { inbox } from './inbox'
import { traces } from './traces'

/** Deletes an agent with its conversations, approvals, jobs and channels, and ends its runs. */
export const agentRemoval = defineArea<null>({
  name: 'agent-removal',
  seed: () => null,
  routes: {
    'DELETE /v1/agents/:id': (call) => {
      const { path, of } = call
      const known = of(agents)
      const agent = agentOf(known, path.id)
      if (agent.is_default) throw new Refusal('FAILED_PRECONDITION', 'The default AI assistant cannot be deleted.')
      for (const { trace } of of(traces).traces)
        if (trace.agent_id === agent.id) endRunningTrace(call, trace.run_id ?? '')
      known.running.delete(agent.id)
      known.agents.splice(known.agents.indexOf(agent), 1)
      for (const conversation of of(chat).conversations.values())
        if (conversation.agentKey === agent.agent_key) deleteConversation(of(chat), conversation)
      of(approvals).pending = of(approvals).pending.filter(({ agentId }) => agentId !== agent.agent_key)
      of(cron).jobs = of(cron).jobs.filter(({ job }) => job.agentId !== agent.id)
      const own = of(channels).channels.filter(({ instance }) => instance.agent_id === agent.id)
      const ownIds = new Set(own.map(({ instance }) => instance.id))
      of(inbox).talks = of(inbox).talks.filter(({ channelId }) => !ownIds.has(channelId))
      call.send('customer_inbox.updated', {})
      of(channels).channels = of(channels).channels.filter((one) => !own.includes(one) || one.instance.is_default)
      return new Response(null, { status: 204 })
    },
  },
})
