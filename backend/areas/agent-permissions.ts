import { randomUUID } from 'node:crypto'
import type { ConfigPermission } from '@/agent-editor/permissions/permission-rules'
import { type Call, defineArea, RequestError } from '../area'
import { agentOf, agents } from './agents'

/** Rules for who may configure an agent through chat, by agent id. */
export const agentPermissions = defineArea<Record<string, ConfigPermission[]>>({
  name: 'agent-permissions',
  seed: ({ slug }) => (slug === 'lotus-coffee' ? lotusRules() : {}),
  reads: {
    'config.permissions.list': (call) => ({ permissions: rulesOf(call) }),
  },
  writes: {
    'config.permissions.grant': (call) => {
      const { scope, configType, userId, permission, metadata } = call.params
      if (!scope || !configType || !userId)
        throw new RequestError('INVALID_REQUEST', 'scope, configType and userId needed')
      if (permission !== 'allow' && permission !== 'deny')
        throw new RequestError('INVALID_REQUEST', 'permission must be "allow" or "deny"')
      const rules = rulesOf(call)
      const rule = { id: randomUUID(), scope, configType, userId, permission, metadata }
      const index = rules.findIndex(isSameRule(call))
      rules.splice(index === -1 ? rules.length : index, 1, rule)
    },
    'config.permissions.revoke': (call) => {
      const rules = rulesOf(call)
      const index = rules.findIndex(isSameRule(call))
      if (index !== -1) rules.splice(index, 1)
    },
  },
})

function rulesOf({ state, params, stateOf }: Call<Record<string, ConfigPermission[]>>): ConfigPermission[] {
  const { id } = agentOf(stateOf(agents), params.agentId)
  state[id] ??= []
  return state[id]
}

/** Rules are unique by user, type and scope. */
function isSameRule({ params }: Call<unknown>) {
  return (rule: ConfigPermission) =>
    rule.scope === params.scope && rule.configType === params.configType && rule.userId === params.userId
}

function lotusRules(): Record<string, ConfigPermission[]> {
  const rules: Omit<ConfigPermission, 'id'>[] = [
    {
      scope: 'group:operations:C02SHOPS',
      configType: 'file_writer',
      userId: 'U11MAI',
      permission: 'allow',
      metadata: { displayName: 'Trần Thị Mai', username: 'maitran' },
    },
    { scope: 'group:operations:C02SHOPS', configType: 'file_writer', userId: '386246614', permission: 'allow' },
    { scope: 'group:*', configType: 'file_writer', userId: 'user-admin', permission: 'allow' },
    { scope: 'group:operations:C02SHOPS', configType: 'file_writer', userId: '-100123', permission: 'deny' },
    { scope: 'agent', configType: 'heartbeat', userId: 'user-operator', permission: 'allow' },
    { scope: 'group:operations:C07ALERTS', configType: 'cron', userId: '386246615', permission: 'allow' },
    { scope: '*', configType: '*', userId: '-100123', permission: 'deny' },
  ]
  return {
    'agent-operations': rules.map((rule, number) => ({ id: `rule-${number + 1}`, ...rule })),
  }
}
