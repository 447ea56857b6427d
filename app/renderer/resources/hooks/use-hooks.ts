import { useQuery } from '@tanstack/react-query'
import type { Clients } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { GatewayMethod } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { rowOf } from '@/foundation/data/row-of'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import { filledRows } from '@/foundation/data/without-nulls'
import { useTexts } from '@/foundation/texts/use-texts'

/** The points of an agent's run at which a hook may fire, in the order of every menu. */
export const HOOK_EVENTS = [
  'session_start',
  'user_prompt_submit',
  'pre_tool_use',
  'post_tool_use',
  'stop',
  'subagent_start',
  'subagent_stop',
] as const
export type HookEvent = (typeof HOOK_EVENTS)[number]

/** Whether the run waits for the hook's decision; otherwise the hook only observes. */
export const BLOCKING_HOOK_EVENTS: Record<HookEvent, boolean> = {
  session_start: false,
  user_prompt_submit: true,
  pre_tool_use: true,
  post_tool_use: false,
  stop: true,
  subagent_start: true,
  subagent_stop: true,
}

/** `command` comes from older records only. */
export type HookHandlerType = 'script' | 'http' | 'prompt' | 'command'
export type HookScope = 'global' | 'tenant' | 'agent'
export type HookDecision = 'allow' | 'block' | 'error' | 'timeout'

interface HookScriptConfig {
  source: string
}

export const HOOK_HTTP_METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'] as const

export interface HookHttpConfig {
  url: string
  method: (typeof HOOK_HTTP_METHODS)[number]
  headers: Record<string, unknown>
  /** Rendered by the backend, which knows {{.Event}}, {{.ToolName}} and {{.ToolInput}}. */
  body_template: string
}

export interface HookPromptConfig {
  prompt_template: string
  max_invocations_per_turn: number
  /** Empty for the service's default. */
  model: string
  /** Absent for the system's default. */
  provider?: string
}

/** What a hook is made of, as it is sent. */
export interface HookBody {
  name: string
  agent_ids: string[]
  event: HookEvent
  handler_type: HookHandlerType
  scope: HookScope
  /** Regular expression on the tool's name. */
  matcher?: string
  /** CEL expression on the tool's input. */
  if_expr?: string
  timeout_ms: number
  on_timeout: 'block' | 'allow'
  /** Higher runs earlier. */
  priority: number
  enabled: boolean
  config: HookScriptConfig | HookHttpConfig | HookPromptConfig
}

export interface Hook extends Omit<HookBody, 'config' | 'name' | 'agent_ids'> {
  id: string
  name?: string
  agent_ids?: string[] | null
  /** `builtin` for hooks of the platform, of which only `enabled` may be changed. */
  source: string
  version: number
  created_at: string
  updated_at: string
  config?: Partial<HookScriptConfig & HookHttpConfig & HookPromptConfig> | null
}

export interface HookExecution {
  id: string
  decision: HookDecision
  duration_ms: number
  error?: string
  created_at: string
}

/** The made-up event of a dry run. */
export interface HookSampleEvent {
  toolName: string
  toolInput: unknown
  rawInput?: string
}

export interface HookTestResult {
  decision: HookDecision
  durationMs: number
  statusCode?: number
  reason?: string
  stdout?: string
  stderr?: string
  error?: string
  /** The tool's input after the hook changed it. */
  updatedInput?: Record<string, unknown>
}

interface HookFilter {
  agentId?: string
  scope?: HookScope
}

const HOOKS = ['hooks']

export function useHooks(filter: HookFilter = {}) {
  const ws = useWs()
  return useQuery({
    queryKey: [...HOOKS, filter],
    queryFn: () => loadHooks(ws, filter),
    staleTime: 30_000,
  })
}

async function loadHooks(ws: GatewayClient, filter: HookFilter = {}): Promise<Hook[]> {
  const answer = await ws.call<{ hooks?: Hook[] | null }>('hooks.list', { ...filter })
  // What is off or 0 may be left out, which a form would take for the defaults of a new hook.
  return filledRows(answer?.hooks, { enabled: false, priority: 0 })
}

export function useHookHistory(hookId: string) {
  const ws = useWs()
  return useQuery({
    queryKey: [...HOOKS, hookId, 'history'],
    queryFn: async () => {
      const answer = await ws.call<{ executions?: HookExecution[] | null }>('hooks.history', { hookId })
      return filledRows(answer?.executions, { duration_ms: 0 })
    },
    enabled: hookId !== '',
    staleTime: 60_000,
  })
}

export function useCreateHook() {
  return useHookChange('hooks.create', { paramsOf: (body: HookBody) => body, done: 'created', failed: 'failedCreate' })
}

interface HookUpdate {
  hookId: string
  /** The whole hook is replaced: this gets it as it is stored by then. */
  updatesOver: (stored: Hook) => HookBody
}

export function useUpdateHook() {
  return useHookChange('hooks.update', {
    paramsOf: async ({ hookId, updatesOver }: HookUpdate, { ws }) => ({
      hookId,
      updates: updatesOver(rowOf(await loadHooks(ws), hookId)),
    }),
    hookOf: ({ hookId }) => hookId,
    done: 'updated',
    failed: 'failedUpdate',
  })
}

export function useDeleteHook() {
  return useHookChange('hooks.delete', {
    paramsOf: (hookId: string) => ({ hookId }),
    hookOf: (hookId) => hookId,
    done: 'deleted',
    failed: 'failedDelete',
  })
}

export function useToggleHook() {
  return useHookChange('hooks.toggle', {
    paramsOf: (toggle: { hookId: string; enabled: boolean }) => toggle,
    hookOf: ({ hookId }) => hookId,
    done: 'toggled',
  })
}

/** Runs a hook against a made-up event; nothing real is touched. */
export function useTestHook() {
  const { t } = useTexts('hooks')
  return useReading({
    read: async (run: { config: Hook; sampleEvent: HookSampleEvent }, { ws }) => {
      const { result } = await ws.call<{ result: HookTestResult }>('hooks.test', { ...run })
      // The tool's input in it stays as it came.
      return { result: result && { ...result, durationMs: result.durationMs ?? 0 } }
    },
    failed: ({ message }) => [t('toast.failedTest'), message],
  })
}

interface HookChange<Input> {
  paramsOf: (input: Input, clients: Clients) => object | Promise<object>
  /** The id of the hook that is changed. */
  hookOf?: (input: Input) => string
  done: 'created' | 'updated' | 'deleted' | 'toggled'
  failed?: 'failedCreate' | 'failedUpdate' | 'failedDelete'
}

function useHookChange<Input>(method: GatewayMethod, { paramsOf, hookOf, done, failed }: HookChange<Input>) {
  const { t } = useTexts('hooks')
  return useChange({
    creates: done === 'created' || undefined,
    send: async (input: Input, clients) => clients.ws.call(method, { ...(await paramsOf(input, clients)) }),
    writes: hookOf && ((input) => ['hook', hookOf(input)]),
    stale: [HOOKS],
    done: t(`toast.${done}`),
    failed: ({ message }) => (failed ? [t(`toast.${failed}`), message] : message),
  })
}
