import { useQuery } from '@tanstack/react-query'
import type { Clients } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { GatewayMethod } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useTexts } from '@/foundation/texts/use-texts'

/** The events during an agent's run that hooks can handle, in the order of all menus. */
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

/** `command` only exists in old records. */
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
  /** A template that the backend renders. Its variables are {{.Event}}, {{.ToolName}} and {{.ToolInput}}. */
  body_template: string
}

export interface HookPromptConfig {
  prompt_template: string
  max_invocations_per_turn: number
  /** Empty for the provider's default. */
  model: string
  /** Undefined for the system's default. */
  provider?: string
}

/** The request body of a hook. */
export interface HookBody {
  name: string
  agent_ids: string[]
  event: HookEvent
  handler_type: HookHandlerType
  scope: HookScope
  /** A regular expression for the tool's name. */
  matcher?: string
  /** A CEL expression for the tool's input. */
  if_expr?: string
  timeout_ms: number
  on_timeout: 'block' | 'allow'
  /** Hooks with a higher priority run first. */
  priority: number
  enabled: boolean
  config: HookScriptConfig | HookHttpConfig | HookPromptConfig
}

export interface Hook extends Omit<HookBody, 'config' | 'name' | 'agent_ids'> {
  id: string
  name?: string
  agent_ids?: string[] | null
  /** `builtin` for hooks of the platform. Only their `enabled` can be changed. */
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

/** The sample event of a test run. */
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
  /** The tool's input after the hook has changed it. */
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
  const response = await ws.call<{ hooks?: Hook[] | null }>('hooks.list', { ...filter })
  // The server may omit `false` and 0. A form would then show the defaults of a new hook instead.
  return normalizeRows(response?.hooks, { enabled: false, priority: 0 })
}

export function useHookHistory(hookId: string) {
  const ws = useWs()
  return useQuery({
    queryKey: [...HOOKS, hookId, 'history'],
    queryFn: async () => {
      const response = await ws.call<{ executions?: HookExecution[] | null }>('hooks.history', { hookId })
      return normalizeRows(response?.executions, { duration_ms: 0 })
    },
    enabled: hookId !== '',
    staleTime: 60_000,
  })
}

export function useCreateHook() {
  return useHookChange('hooks.create', {
    paramsOf: (body: HookBody) => body,
    successToast: 'created',
    errorToast: 'failedCreate',
  })
}

interface HookUpdate {
  hookId: string
  /** Returns the whole new hook. It gets the latest stored version. */
  buildUpdates: (stored: Hook) => HookBody
}

export function useUpdateHook() {
  return useHookChange('hooks.update', {
    paramsOf: async ({ hookId, buildUpdates }: HookUpdate, { ws }) => ({
      hookId,
      updates: buildUpdates(findByIdOrThrow(await loadHooks(ws), hookId)),
    }),
    hookOf: ({ hookId }) => hookId,
    successToast: 'updated',
    errorToast: 'failedUpdate',
  })
}

export function useDeleteHook() {
  return useHookChange('hooks.delete', {
    paramsOf: (hookId: string) => ({ hookId }),
    hookOf: (hookId) => hookId,
    successToast: 'deleted',
    errorToast: 'failedDelete',
  })
}

export function useToggleHook() {
  return useHookChange('hooks.toggle', {
    paramsOf: (toggle: { hookId: string; enabled: boolean }) => toggle,
    hookOf: ({ hookId }) => hookId,
    successToast: 'toggled',
  })
}

/** Runs a hook with a sample event. This has no side effects. */
export function useTestHook() {
  const { t } = useTexts('hooks')
  return useLazyQuery({
    queryFn: async (run: { config: Hook; sampleEvent: HookSampleEvent }, { ws }) => {
      const { result } = await ws.call<{ result: HookTestResult }>('hooks.test', { ...run })
      // Nothing else is normalized, because null is a valid value in the tool's input.
      return { result: result && { ...result, durationMs: result.durationMs ?? 0 } }
    },
    errorToast: ({ message }) => [t('toast.failedTest'), message],
  })
}

interface HookChange<Input> {
  paramsOf: (input: Input, clients: Clients) => object | Promise<object>
  /** The id of the hook that changes. */
  hookOf?: (input: Input) => string
  successToast: 'created' | 'updated' | 'deleted' | 'toggled'
  errorToast?: 'failedCreate' | 'failedUpdate' | 'failedDelete'
}

function useHookChange<Input>(
  method: GatewayMethod,
  { paramsOf, hookOf, successToast, errorToast }: HookChange<Input>,
) {
  const { t } = useTexts('hooks')
  return useAppMutation({
    creates: successToast === 'created' || undefined,
    mutationFn: async (input: Input, clients) => clients.ws.call(method, { ...(await paramsOf(input, clients)) }),
    writes: hookOf && ((input) => ['hook', hookOf(input)]),
    invalidates: [HOOKS],
    successToast: t(`toast.${successToast}`),
    errorToast: ({ message }) => (errorToast ? [t(`toast.${errorToast}`), message] : message),
  })
}
