import { beforeAll, expect, it } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { HOOK_FORM_DEFAULTS, type HookFormValues } from '../hook-form-values'
import { hookFormSchema } from './hook-form-schema'

beforeAll(async () => {
  await translator.load()
})

const SCRIPT: Partial<HookFormValues> = { script_source: 'function handle() {}' }
const PROMPT: Partial<HookFormValues> = { handler_type: 'prompt', prompt_template: 'Judge', matcher: '.*' }
const HTTP: Partial<HookFormValues> = { handler_type: 'http', url: 'https://a.example/{{.Event}}' }

it.each<[string, Partial<HookFormValues>]>([
  ['a script', SCRIPT],
  ['an HTTP call', HTTP],
  ['a prompt with a matcher', PROMPT],
  ['a prompt with only a condition', { ...PROMPT, matcher: '', if_expr: 'true' }],
  ['the lowest numbers', { ...SCRIPT, timeout_ms: 100, priority: 0, max_invocations_per_turn: 1 }],
  ['the highest numbers', { ...SCRIPT, timeout_ms: 300_000, priority: 1000, max_invocations_per_turn: 20 }],
  ['the longest texts', { name: 'n'.repeat(255), script_source: 's'.repeat(32_768) }],
])('accepts %s', (_, values) => {
  expect(errorsOf(values)).toEqual({})
})

it.each<[string, Partial<HookFormValues>, Partial<Record<keyof HookFormValues, string>>]>([
  ['a blank script', { script_source: ' \n' }, { script_source: 'Script source is required' }],
  ['an invalid regular expression', { ...SCRIPT, matcher: '(' }, { matcher: 'Invalid regex' }],
  ['a prompt without a matcher', { ...PROMPT, matcher: '' }, { matcher: 'Prompt hooks require a matcher or if_expr' }],
  ['an empty prompt', { ...PROMPT, prompt_template: '' }, { prompt_template: 'Prompt template is required' }],
  ['an HTTP call without a URL', { handler_type: 'http' }, { url: 'Enter the address that the hook calls' }],
  [
    'an incomplete URL of a handler type that is not selected',
    { ...SCRIPT, url: 'a.example' },
    { url: 'Enter a full address, such as https://example.com/hook' },
  ],
  [
    'an empty number, along with all other errors',
    { timeout_ms: Number.NaN, priority: 1001, max_invocations_per_turn: 0 },
    {
      timeout_ms: 'Enter a whole number from 100 to 300,000',
      priority: 'Enter a whole number from 0 to 1,000',
      max_invocations_per_turn: 'Enter a whole number from 1 to 20',
      script_source: 'Script source is required',
    },
  ],
  [
    'texts that are too long',
    { name: 'n'.repeat(256), script_source: 's'.repeat(32_769) },
    { name: 'The name is longer than 255 characters', script_source: 'The script is longer than 32,768 characters' },
  ],
])('rejects %s', (_, values, errors) => {
  expect(errorsOf(values)).toEqual(errors)
})

function errorsOf(values: Partial<HookFormValues>) {
  const { error } = hookFormSchema.safeParse({ ...HOOK_FORM_DEFAULTS, ...values })
  return Object.fromEntries(error?.issues.map((issue) => [issue.path.join('.'), issue.message]) ?? [])
}
