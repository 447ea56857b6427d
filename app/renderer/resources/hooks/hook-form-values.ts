import type { UseFormReturn } from '@/foundation/form/use-form'
import type { Hook, HookBody, HookEvent, HookHandlerType, HookHttpConfig, HookScope } from './use-hooks'

/** The values of the hook form. They include the fields of all handler types. */
export interface HookFormValues {
  name: string
  agent_ids: string[]
  event: HookEvent
  handler_type: Exclude<HookHandlerType, 'command'>
  scope: HookScope
  matcher: string
  if_expr: string
  timeout_ms: number
  on_timeout: 'block' | 'allow'
  priority: number
  enabled: boolean
  url: string
  method: HookHttpConfig['method']
  /** JSON text. It has no control and is only passed through from the stored hook. */
  headers: string
  body_template: string
  prompt_template: string
  model: string
  provider: string
  max_invocations_per_turn: number
  script_source: string
}

export interface HookFieldsProps {
  form: UseFormReturn<HookFormValues>
  /** Locks everything but the switch, as for built-in hooks. */
  locked: boolean
}

export const HOOK_FORM_DEFAULTS: HookFormValues = {
  name: '',
  agent_ids: [],
  event: 'pre_tool_use',
  handler_type: 'script',
  scope: 'tenant',
  matcher: '',
  if_expr: '',
  timeout_ms: 5000,
  on_timeout: 'block',
  priority: 100,
  enabled: true,
  url: '',
  method: 'POST',
  headers: '',
  body_template: '',
  prompt_template: '',
  model: '',
  provider: '',
  max_invocations_per_turn: 5,
  script_source: '',
}

/** Converts a stored hook, or the presets for a new one, to form values. */
export function hookToFormValues(hook: Partial<Hook>): HookFormValues {
  const config = hook.config ?? {}
  const handler = hook.handler_type ?? HOOK_FORM_DEFAULTS.handler_type
  return {
    name: hook.name ?? '',
    agent_ids: hook.agent_ids ?? [],
    event: hook.event ?? HOOK_FORM_DEFAULTS.event,
    handler_type: handler === 'command' ? 'http' : handler,
    scope: hook.scope ?? HOOK_FORM_DEFAULTS.scope,
    matcher: hook.matcher ?? '',
    if_expr: hook.if_expr ?? '',
    timeout_ms: hook.timeout_ms ?? HOOK_FORM_DEFAULTS.timeout_ms,
    on_timeout: hook.on_timeout ?? HOOK_FORM_DEFAULTS.on_timeout,
    priority: hook.priority ?? HOOK_FORM_DEFAULTS.priority,
    enabled: hook.enabled ?? HOOK_FORM_DEFAULTS.enabled,
    url: config.url ?? '',
    method: config.method || HOOK_FORM_DEFAULTS.method,
    headers: config.headers ? JSON.stringify(config.headers) : '',
    body_template: config.body_template ?? '',
    prompt_template: config.prompt_template ?? '',
    model: config.model ?? '',
    provider: config.provider ?? '',
    max_invocations_per_turn: config.max_invocations_per_turn ?? HOOK_FORM_DEFAULTS.max_invocations_per_turn,
    script_source: config.source ?? '',
  }
}

/** The request body for creating a hook, or for replacing a `stored` one. Throws if the headers are invalid. */
export function hookBodyFromForm(values: HookFormValues, stored?: Hook): HookBody {
  const { name, agent_ids, event, handler_type, scope, matcher, if_expr } = values
  const { timeout_ms, on_timeout, priority, enabled } = values
  return {
    name,
    agent_ids,
    event,
    handler_type,
    scope,
    ...(matcher && { matcher }),
    ...(if_expr && { if_expr }),
    timeout_ms,
    on_timeout,
    priority,
    enabled,
    config: {
      // The settings of another handler type are useless here.
      ...(stored?.handler_type === handler_type && stored.config),
      ...hookConfigFromForm(values),
    },
  }
}

/** The configuration of the chosen handler type; the fields of the others are dropped. */
function hookConfigFromForm(values: HookFormValues): HookBody['config'] {
  switch (values.handler_type) {
    case 'http':
      return {
        url: values.url,
        method: values.method || HOOK_FORM_DEFAULTS.method,
        headers: parseHookHeaders(values.headers),
        body_template: values.body_template,
      }
    case 'script':
      return { source: values.script_source }
    case 'prompt':
      return {
        prompt_template: values.prompt_template,
        ...(values.provider && { provider: values.provider }),
        model: values.model,
        max_invocations_per_turn: values.max_invocations_per_turn,
      }
  }
}

function parseHookHeaders(text: string): Record<string, unknown> {
  if (!text.trim()) return {}
  try {
    const headers: unknown = JSON.parse(text)
    if (typeof headers !== 'object' || headers === null || Array.isArray(headers)) {
      throw new Error('headers must be a JSON object')
    }
    return headers as Record<string, unknown>
  } catch (error) {
    throw new Error(`Invalid headers JSON: ${(error as Error).message}`)
  }
}
