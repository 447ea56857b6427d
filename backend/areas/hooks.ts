import { randomUUID } from 'node:crypto'
import type { Hook, HookBody, HookExecution, HookSampleEvent, HookTestResult } from '@/resources/hooks/use-hooks'
import { byId, defineArea, RequestError, type Role } from '../area'
import { sampleHistory, sampleHooks } from '../samples/hooks'

interface HooksState {
  hooks: Hook[]
  /** By hook id, newest first. */
  history: Record<string, HookExecution[]>
}

export const hooks = defineArea<HooksState>({
  name: 'hooks',
  seed: ({ slug }) =>
    slug === 'lotus-coffee' ? { hooks: sampleHooks(), history: sampleHistory() } : { hooks: [], history: {} },
  reads: {
    'hooks.list': ({ state, params }) => ({
      hooks: state.hooks.filter(
        (hook) =>
          (!params.scope || hook.scope === params.scope) &&
          (!params.agentId || hook.agent_ids?.includes(params.agentId)),
      ),
    }),
    'hooks.history': ({ state, params }) => ({ executions: state.history[params.hookId] ?? [] }),
  },
  writes: {
    'hooks.create': ({ state, params, role }) => {
      const body = params as HookBody
      checkScope(body, role)
      const now = new Date().toISOString()
      state.hooks.push({ ...body, id: randomUUID(), source: 'ui', version: 1, created_at: now, updated_at: now })
    },
    'hooks.update': ({ state, params, role }) => {
      const stored = find(state, params.hookId)
      const body = params.updates as HookBody
      if (stored.source === 'builtin') throw builtinHookError()
      if (stored.scope !== 'global') checkScope(body, role)
      const { id, source, version, created_at } = stored
      // The whole record is replaced, so an omitted matcher or condition is removed.
      const next = { ...body, id, source, version: version + 1, created_at, updated_at: new Date().toISOString() }
      state.hooks[state.hooks.indexOf(stored)] = next
    },
    'hooks.toggle': ({ state, params }) => {
      const stored = find(state, params.hookId)
      stored.enabled = params.enabled === true
      stored.updated_at = new Date().toISOString()
    },
    'hooks.delete': ({ state, params }) => {
      const stored = find(state, params.hookId)
      if (stored.source === 'builtin') throw builtinHookError()
      state.hooks.splice(state.hooks.indexOf(stored), 1)
    },
    'hooks.test': ({ params }) => ({ result: dryRun(params.config, params.sampleEvent) }),
  },
})

function find(state: HooksState, id: string): Hook {
  return byId(state.hooks, id, 'Hook')
}

function checkScope(body: HookBody, role: Role) {
  if (body.scope === 'global' && role !== 'owner')
    throw new RequestError('FORBIDDEN', 'Only the workspace owner may choose the global scope')
}

function builtinHookError() {
  return new RequestError('INVALID_REQUEST', 'Of a built-in hook only the switch may be changed')
}

/** Returns a simulated result for the type of the handler. The hook's script is never run. */
function dryRun(hook: Hook, event: HookSampleEvent): HookTestResult {
  const input = JSON.stringify(event.toolInput ?? {})
  if (hook.matcher && !new RegExp(hook.matcher).test(event.toolName))
    return { decision: 'allow', durationMs: 0, reason: `The matcher ${hook.matcher} doesn't match ${event.toolName}` }
  if (hook.handler_type === 'http' && !hook.config?.url)
    return { decision: 'error', durationMs: 2, error: 'The hook has no address to call' }
  if (hook.handler_type === 'http')
    return { decision: 'allow', durationMs: 184, statusCode: 200, stdout: '{"decision":"allow"}' }
  if (input.includes('rm -rf'))
    return {
      decision: 'block',
      durationMs: 12,
      reason: 'destructive command',
      stderr: 'blocked: the input holds "rm -rf"',
    }
  if (hook.config?.source?.includes('updatedInput')) {
    const masked = input.replace(/[\w.%+-]+@[\w.-]+\.[a-z]{2,}/gi, '[REDACTED]')
    return { decision: 'allow', durationMs: 9, updatedInput: JSON.parse(masked) }
  }
  return { decision: 'allow', durationMs: hook.handler_type === 'prompt' ? 1240 : 6 }
}
