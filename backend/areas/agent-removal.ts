import { defineArea, RequestError } from '../area'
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
      const { path, stateOf } = call
      const agentsState = stateOf(agents)
      const agent = agentOf(agentsState, path.id)
      if (agent.is_default) throw new RequestError('FAILED_PRECONDITION', 'The default AI assistant cannot be deleted.')
      for (const { trace } of stateOf(traces).traces)
        if (trace.agent_id === agent.id) endRunningTrace(call, trace.run_id ?? '')
      agentsState.running.delete(agent.id)
      agentsState.agents.splice(agentsState.agents.indexOf(agent), 1)
      for (const conversation of stateOf(chat).conversations.values())
        if (conversation.agentKey === agent.agent_key) deleteConversation(stateOf(chat), conversation)
      stateOf(approvals).pending = stateOf(approvals).pending.filter(({ agentId }) => agentId !== agent.agent_key)
      stateOf(cron).jobs = stateOf(cron).jobs.filter(({ job }) => job.agentId !== agent.id)
      const ownChannels = stateOf(channels).channels.filter(({ instance }) => instance.agent_id === agent.id)
      const ownIds = new Set(ownChannels.map(({ instance }) => instance.id))
      stateOf(inbox).conversations = stateOf(inbox).conversations.filter(({ channelId }) => !ownIds.has(channelId))
      call.send('customer_inbox.updated', {})
      stateOf(channels).channels = stateOf(channels).channels.filter(
        (one) => !ownChannels.includes(one) || one.instance.is_default,
      )
      return new Response(null, { status: 204 })
    },
  },
})
