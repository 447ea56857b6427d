import { z } from 'zod'
import { isHttpUrl } from '@/foundation/format/parse-url'
import type { TextKey } from '@/foundation/texts/translator'
import { translator } from '@/foundation/texts/translator'
import type { HookFormValues } from '../hook-form-values'
import { HOOK_EVENTS, HOOK_HTTP_METHODS } from '../use-hooks'

const SCRIPT_LIMIT = 32_768
const NAME_LIMIT = 255

/** The validation rules of a hook. They also apply to the fields of handler types that aren't selected. */
export const hookFormSchema = z
  .object({
    name: z.string().max(NAME_LIMIT, { error: message('nameTooLong', { max: NAME_LIMIT }) }),
    agent_ids: z.array(z.string()),
    event: z.enum(HOOK_EVENTS),
    handler_type: z.enum(['script', 'http', 'prompt']),
    scope: z.enum(['global', 'tenant', 'agent']),
    matcher: z.string().refine(isRegExp, { error: message('invalidRegex') }),
    if_expr: z.string(),
    timeout_ms: wholeNumber(100, 300_000),
    on_timeout: z.enum(['block', 'allow']),
    priority: wholeNumber(0, 1000),
    enabled: z.boolean(),
    url: z
      .string()
      .trim()
      .refine((text) => text === '' || isHttpUrl(text), { error: message('invalidUrl') }),
    method: z.enum(HOOK_HTTP_METHODS),
    headers: z.string(),
    body_template: z.string(),
    prompt_template: z.string(),
    model: z.string(),
    provider: z.string(),
    max_invocations_per_turn: wholeNumber(1, 20),
    script_source: z.string().max(SCRIPT_LIMIT, { error: message('scriptTooLong', { max: SCRIPT_LIMIT }) }),
  })
  .superRefine((values, context) => {
    const addError = (field: keyof HookFormValues, key: ValidationText) =>
      context.addIssue({ code: 'custom', path: [field], message: message(key)() })

    if (values.handler_type === 'http' && !values.url) addError('url', 'urlRequired')
    if (values.handler_type === 'prompt' && !values.matcher && !values.if_expr)
      addError('matcher', 'promptRequiresMatcher')
    if (values.handler_type === 'prompt' && !values.prompt_template)
      addError('prompt_template', 'promptTemplateRequired')
    if (values.handler_type === 'script' && !values.script_source.trim())
      addError('script_source', 'scriptSourceRequired')
  })

type ValidationText =
  TextKey<'hooks'> extends infer Key ? (Key extends `validation.${infer Name}` ? Name : never) : never

/** Returns a function, so that the text is looked up when the rule fails, in the current language. */
function message(key: ValidationText, values?: Record<string, number>) {
  return () => translator.t(`hooks:validation.${key}`, values)
}

/** A custom rule, because `z.number()` would keep the rules in `superRefine` from running while the field is empty. */
function wholeNumber(min: number, max: number) {
  return z.custom<number>((value) => Number.isInteger(value) && (value as number) >= min && (value as number) <= max, {
    error: message('wholeNumber', { min, max }),
    abort: false,
  })
}

function isRegExp(text: string): boolean {
  try {
    new RegExp(text)
    return true
  } catch {
    return false
  }
}
