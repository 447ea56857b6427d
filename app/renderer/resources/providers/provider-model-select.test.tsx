import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ClientsContext } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { HttpClient } from '@/foundation/connection/http-client'
import { translator } from '@/foundation/texts/translator'
import { ProviderModelSelect, type ProviderModelSelectProps } from './provider-model-select'
import { useProviderVerification } from './use-providers'

const OFF = { id: 'p0', name: 'off', display_name: 'Off', provider_type: 'gateway', enabled: false }
const ONE = { id: 'p/1', name: 'one', display_name: '', provider_type: 'gateway', enabled: true }
const TWO = { id: 'p2', name: 'two', display_name: 'Two', provider_type: 'gateway', enabled: true }

let unmount = () => {}
beforeEach(async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  await translator.load()
})
afterEach(() => {
  unmount()
  vi.unstubAllGlobals()
})

let chosen = { provider: '', model: '' }
let clearModel = () => {}

function Form({ start, ...flags }: { start: typeof chosen } & Partial<ProviderModelSelectProps>) {
  const [provider, setProvider] = useState(start.provider)
  const [model, setModel] = useState(start.model)
  chosen = { provider, model }
  clearModel = () => setModel('')
  return (
    <ProviderModelSelect
      provider={provider}
      onProviderChange={setProvider}
      model={model}
      onModelChange={setModel}
      {...flags}
    />
  )
}

let verification: ReturnType<typeof useProviderVerification>

function Verification() {
  verification = useProviderVerification()
  return null
}

async function render(content: React.ReactNode, http: Partial<HttpClient>) {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  unmount = () => act(() => root.unmount())
  const clients = { ws: {} as GatewayClient, http: http as HttpClient }
  const cache = new QueryClient()
  await act(async () =>
    root.render(
      <QueryClientProvider client={cache}>
        <ClientsContext value={clients}>{content}</ClientsContext>
      </QueryClientProvider>,
    ),
  )
  // A response may trigger another request a moment later.
  for (let quiet = 0; quiet < 4; quiet = cache.isFetching() ? 0 : quiet + 1)
    await act(() => new Promise((done) => setTimeout(done)))
}

describe('automatic selection', () => {
  const get = vi.fn(async (path: string) =>
    path === '/v1/providers' ? { providers: [OFF, ONE, TWO] } : { models: [{ id: 'm1' }, { id: 'm2', name: 'M 2' }] },
  )

  it.each<[string, Partial<ProviderModelSelectProps>, [string, string], [string, string]]>([
    ['selects the first enabled provider', {}, ['', ''], ['one', '']],
    ['keeps the model when it selects a provider', {}, ['', 'kept'], ['one', 'kept']],
    ['keeps a selected provider', {}, ['two', ''], ['two', '']],
    ['selects no provider if the field may be empty', { allowEmpty: true }, ['', ''], ['', '']],
    ['selects no provider if that is turned off', { autoSelectFirstProvider: false }, ['', ''], ['', '']],
    ['selects the first model if that is turned on', { autoSelectFirstModel: true }, ['', ''], ['one', 'm1']],
    ['keeps a selected model', { autoSelectFirstModel: true }, ['one', 'kept'], ['one', 'kept']],
    ['selects no model without a provider', { autoSelectFirstModel: true, allowEmpty: true }, ['', ''], ['', '']],
    ['selects no model for a disabled provider', { autoSelectFirstModel: true }, ['off', ''], ['off', '']],
  ])('%s', async (_, flags, [provider, model], expected) => {
    await render(<Form start={{ provider, model }} {...flags} />, { get: get as HttpClient['get'] })
    expect([chosen.provider, chosen.model]).toEqual(expected)
  })

  it('selects a model only once, and encodes the id in the request', async () => {
    await render(<Form start={{ provider: 'one', model: '' }} autoSelectFirstModel />, {
      get: get as HttpClient['get'],
    })
    expect(chosen.model).toBe('m1')
    await act(async () => clearModel())
    expect(chosen).toEqual({ provider: 'one', model: '' })
    expect(get).toHaveBeenCalledWith('/v1/providers/p%2F1/models')
  })

  it.each<[Partial<ProviderModelSelectProps>, string | undefined]>([
    [{}, ''],
    [{ allowEmpty: true }, 'kept'],
    [{ allowManualProviderEntry: false }, undefined],
  ])('shows a text field if there are no providers: %j', async (flags, modelAfter) => {
    await render(<Form start={{ provider: '', model: 'kept' }} {...flags} />, { get: async () => ({}) as never })
    const field = document.querySelector('input') as HTMLInputElement
    expect(field.placeholder).toBe('No providers configured')
    expect(field.disabled).toBe(modelAfter === undefined)
    if (modelAfter === undefined) return
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, 'mine')
    await act(async () => field.dispatchEvent(new Event('input', { bubbles: true })))
    expect(chosen).toEqual({ provider: 'mine', model: modelAfter })
  })
})

describe('verifying a model', () => {
  const answers: ((response: unknown) => void)[] = []

  beforeEach(async () => {
    answers.length = 0
    await render(<Verification />, {
      post: () => new Promise((resolve) => answers.push(resolve as (response: unknown) => void)) as never,
    })
  })

  it('shows the result of the latest request, whichever response arrives first', async () => {
    await act(async () => {
      verification.verify('p', 'a')
      verification.verify('p', 'b')
    })
    await act(async () => answers[0]?.({ valid: true }))
    expect(verification).toMatchObject({ verifying: true, result: undefined })
    await act(async () => answers[1]?.({ valid: false, error: 'unknown model' }))
    expect(verification).toMatchObject({ verifying: false, result: { valid: false, error: 'unknown model' } })
  })

  it('ignores earlier requests after a reset, but still resolves them', async () => {
    let outcome: Promise<unknown> = Promise.resolve()
    await act(async () => {
      outcome = verification.verify('p', 'a')
    })
    await act(async () => verification.reset())
    expect(verification.verifying).toBe(false)
    await act(async () => answers[0]?.(Promise.reject(new Error(''))))
    expect(await outcome).toEqual({ valid: false, error: 'Verification failed' })
    expect(verification.result).toBeUndefined()
  })
})
