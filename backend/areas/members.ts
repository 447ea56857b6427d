import type { AgentAccessGrant } from '@/admin/members/agent-access'
import type { ConversationSummarySettings } from '@/admin/members/conversation-summary'
import type { TenantUser } from '@/admin/members/use-members'
import { allow, type Call, defineArea, RequestError, samplesFor } from '../area'
import { agentPermissions } from './agent-permissions'
import { apiKeys } from './api-keys'
import { cliCredentials } from './cli-credentials'
import { inbox } from './inbox'
import { people } from './people'

interface MembersState {
  members: TenantUser[]
  /** By agent id. */
  grants: Record<string, AgentAccessGrant[]>
  summary: ConversationSummarySettings
}

/** The members of the workspace, and their access to agents. */
export const members = defineArea<MembersState>({
  name: 'members',
  seed: (workspace) => ({
    members: samplesFor(
      workspace,
      () => LOTUS_MEMBERS,
      () => LOTUS_MEMBERS.slice(0, 1),
    ),
    grants: { ...(workspace.slug === 'lotus-coffee' && { 'agent-care': SAMPLE_GRANTS }) },
    summary: {
      enabled: false,
      mode: 'message_count',
      message_threshold: 20,
      interval_minutes: 30,
      full_refresh_rounds: 10,
      daily_budget: 100,
      source: 'product_default',
    },
  }),
  join: (state, { id, name, email }, role) => {
    if (state.members.some(({ user_id }) => user_id === id)) return
    state.members.push({ user_id: id, display_name: name, email, role: role === 'operator' ? 'member' : role })
  },
  reads: {
    'tenants.users.list': ({ state }) => ({ users: state.members }),
    'agents.access.list': (call) => ({ grants: grantsOf(call) }),
  },
  writes: {
    'tenants.users.remove': allow('admin', (call) => {
      const { state, params, stateOf, workspaces } = call
      const member = state.members.find(({ user_id }) => user_id === params.user_id)
      if (member?.role === 'owner') throw new RequestError('FAILED_PRECONDITION', 'The owner cannot be removed')
      state.members = state.members.filter((one) => one !== member)
      const peopleState = stateOf(people)
      peopleState.formerUsers.push(...peopleState.users.filter(({ id }) => id === params.user_id))
      peopleState.users = peopleState.users.filter(({ id }) => id !== params.user_id)
      revokeAccess(call, params.user_id)
      workspaces.removeMember(params.user_id)
    }),
    'agents.access.grant': allow('admin', (call) => {
      const { agentId, userId, role } = call.params
      const others = grantsOf(call).filter((one) => !isDirectGrant(one, userId))
      call.state.grants[agentId] = [...others, { user_id: userId, role, source: 'direct' }]
    }),
    'agents.access.revoke': allow('admin', (call) => {
      const { agentId, userId } = call.params
      call.state.grants[agentId] = grantsOf(call).filter((one) => !isDirectGrant(one, userId))
    }),
  },
  routes: {
    'POST /v1/tenants/:id/invitations': allow('admin', ({ params, role, request, workspaces }) => {
      if (!['owner', 'admin', 'member', 'viewer'].includes(params.role))
        throw new RequestError('INVALID_REQUEST', `There is no role "${params.role}"`)
      if (params.role === 'owner' && role !== 'owner')
        throw new RequestError('FORBIDDEN', 'Only an owner can invite another owner')
      const email = String(params.email)
      const error = INVITATION_ERRORS[email.split('@')[0] ?? '']
      if (error) throw error
      const token = workspaces.invite(email, params.role === 'member' ? 'operator' : params.role)
      const link = new URL(`/accept-invite?token=${token}`, request.headers.get('origin') ?? request.url)
      // No email is sent, so the link is logged.
      console.log(`  ${email} is invited, with the password "demo": ${link}`)
    }),
    'GET /v1/customer-inbox/summarize-settings': ({ state }) => state.summary,
    'PUT /v1/customer-inbox/summarize-settings': allow('admin', ({ state, params }) => {
      state.summary = { ...(params as ConversationSummarySettings), source: 'tenant_override' }
    }),
  },
})

/** A removed member who is invited again must start without their previous access. */
function revokeAccess({ state, stateOf }: Call<MembersState>, id: string) {
  for (const [agent, grants] of Object.entries(state.grants))
    state.grants[agent] = grants.filter(({ user_id }) => user_id !== id)
  const rules = stateOf(agentPermissions)
  for (const [agent, list] of Object.entries(rules)) rules[agent] = list.filter(({ userId }) => userId !== id)
  for (const key of stateOf(apiKeys).keys) if (key.owner_id === id) key.revoked = true
  for (const { users } of stateOf(cliCredentials).credentials) users.delete(id)
  for (const conversation of stateOf(inbox).conversations)
    if (conversation.assigneeId === id) conversation.assigneeId = undefined
}

function grantsOf({ state, params }: Call<MembersState>): AgentAccessGrant[] {
  return state.grants[params.agentId] ?? []
}

const isDirectGrant = (grant: AgentAccessGrant, userId: string) => grant.user_id === userId && grant.source === 'direct'

/** Invitations to these names, such as "limit@example.com", fail with an error. */
const INVITATION_ERRORS: Record<string, RequestError> = {
  limit: new RequestError('ALREADY_EXISTS', 'member limit reached'),
  deny: new RequestError('FORBIDDEN', 'Not allowed'),
  bad: new RequestError('INVALID_REQUEST', 'The address does not exist'),
  boom: new RequestError('INTERNAL', 'The mail server does not answer'),
}

const LOTUS_MEMBERS: TenantUser[] = [
  { user_id: 'user-owner', display_name: 'Olivia Owner', email: 'owner@example.com', role: 'owner' },
  { user_id: 'user-admin', display_name: 'Adam Admin', email: 'admin@example.com', role: 'admin' },
  { user_id: 'user-operator', display_name: 'Oscar Operator', email: 'operator@example.com', role: 'member' },
  { user_id: 'user-viewer', display_name: 'Vera Viewer', email: 'viewer@example.com', role: 'viewer' },
  { user_id: 'user-barista', display_name: 'Bảo Trân', email: '', role: 'member' },
  { user_id: 'user-night-shift', display_name: '', email: 'night@example.com', role: 'member' },
]

const SAMPLE_GRANTS: AgentAccessGrant[] = [
  { user_id: 'user-operator', role: 'chat', source: 'direct' },
  { user_id: 'user-viewer', role: 'view', source: 'team', source_name: 'R&D' },
  { user_id: 'user-barista', role: 'manage', source: 'direct' },
  { user_id: 'user-barista', role: 'chat', source: 'team', source_name: 'R&D' },
  { user_id: 'user-barista', role: 'chat', source: 'team', source_name: 'Shops' },
]
