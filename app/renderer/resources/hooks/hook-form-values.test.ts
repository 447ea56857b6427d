import { describe, expect, it } from 'vitest'
import { HOOK_FORM_DEFAULTS, type HookFormValues, hookBodyFromForm, hookToFormValues } from './hook-form-values'
import type { Hook } from './use-hooks'

const STORED: Partial<Hook> = {
  id: 'hook-1',
  name: 'Guard',
  agent_ids: ['agent-1'],
  event: 'post_tool_use',
  scope: 'agent',
  timeout_ms: 900,
  on_timeout: 'allow',
  priority: 7,
  enabled: false,
}

describe('converting a hook to form values and back', () => {
  it.each<[string, Partial<Hook>, Partial<HookFormValues>, object]>([
    [
      'script',
      { handler_type: 'script', matcher: '^edit$', config: { source: 'function handle() {}' } },
      { handler_type: 'script', script_source: 'function handle() {}', method: 'POST', max_invocations_per_turn: 5 },
      { handler_type: 'script', matcher: '^edit$', config: { source: 'function handle() {}' } },
    ],
    [
      'HTTP call with headers',
      {
        handler_type: 'http',
        config: { url: 'https://a.example/x', method: 'PUT', headers: { 'X-Key': '1' }, body_template: '{{.Event}}' },
      },
      { url: 'https://a.example/x', headers: '{"X-Key":"1"}' },
      {
        handler_type: 'http',
        config: { url: 'https://a.example/x', method: 'PUT', headers: { 'X-Key': '1' }, body_template: '{{.Event}}' },
      },
    ],
    [
      'prompt with a model and a provider, which have no control',
      {
        handler_type: 'prompt',
        if_expr: 'true',
        config: { prompt_template: 'Judge', model: 'm', provider: 'p', max_invocations_per_turn: 3 },
      },
      { model: 'm', provider: 'p' },
      {
        handler_type: 'prompt',
        if_expr: 'true',
        config: { prompt_template: 'Judge', model: 'm', provider: 'p', max_invocations_per_turn: 3 },
      },
    ],
    [
      'prompt without a provider',
      { handler_type: 'prompt', config: { prompt_template: 'Judge' } },
      { provider: '', model: '', max_invocations_per_turn: 5 },
      { handler_type: 'prompt', config: { prompt_template: 'Judge', model: '', max_invocations_per_turn: 5 } },
    ],
    [
      'old command without a configuration',
      { handler_type: 'command', config: undefined },
      { handler_type: 'http', url: '', method: 'POST', headers: '' },
      { handler_type: 'http', config: { url: '', method: 'POST', headers: {}, body_template: '' } },
    ],
  ])('%s', (_, fields, shown, sent) => {
    const values = hookToFormValues({ ...STORED, ...fields })
    expect(values).toMatchObject(shown)
    const { id: _id, ...same } = STORED
    expect(hookBodyFromForm(values)).toStrictEqual({ ...same, ...sent })
  })

  it('keeps unknown settings until the handler type changes', () => {
    const config = { url: 'https://a.example/x', retries: 3 } as Hook['config']
    const hook = { ...STORED, handler_type: 'http', config } as Hook
    const values = { ...hookToFormValues(hook), url: 'https://b.example/' }
    expect(hookBodyFromForm(values, hook).config).toMatchObject({ url: 'https://b.example/', retries: 3 })
    expect(hookBodyFromForm({ ...values, handler_type: 'script' }, hook).config).toEqual({ source: '' })
  })

  it('fills in the defaults of a new hook', () => {
    expect(hookToFormValues({ scope: 'agent', agent_ids: ['a'] })).toEqual({
      ...HOOK_FORM_DEFAULTS,
      scope: 'agent',
      agent_ids: ['a'],
    })
  })

  it.each([
    ['[1]', 'Invalid headers JSON: headers must be a JSON object'],
    ['null', 'Invalid headers JSON: headers must be a JSON object'],
    ['{x', /^Invalid headers JSON: ./],
  ])('rejects the headers %s', (headers, reason) => {
    expect(() => hookBodyFromForm({ ...HOOK_FORM_DEFAULTS, handler_type: 'http', headers })).toThrow(reason)
  })
})
