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
  // One answer may lead to the next question, a moment after it.
  for (let quiet = 0; quiet < 4; quiet = cache.isFetching() ? 0 : quiet + 1)
    await act(() => new Promise((done) => setTimeout(done)))
}

describe('what the picker chooses by itself', () => {
  const get = vi.fn(async (path: string) =>
    path === '/v1/providers' ? { providers: [OFF, ONE, TWO] } : { models: [{ id: 'm1' }, { id: 'm2', name: 'M 2' }] },
  )

  it.each<[string, Partial<ProviderModelSelectProps>, [string, string], [string, string]]>([
    ['the first provider on offer', {}, ['', ''], ['one', '']],
    ['and keeps the model', {}, ['', 'kept'], ['one', 'kept']],
    ['not over another', {}, ['two', ''], ['two', '']],
    ['not where none may be chosen', { allowEmpty: true }, ['', ''], ['', '']],
    ['not when told so', { autoSelectFirstProvider: false }, ['', ''], ['', '']],
    ['the first model too', { autoSelectFirstModel: true }, ['', ''], ['one', 'm1']],
    ['no model over another', { autoSelectFirstModel: true }, ['one', 'kept'], ['one', 'kept']],
    ['no model without a provider', { autoSelectFirstModel: true, allowEmpty: true }, ['', ''], ['', '']],
    ['nothing for a provider that is off', { autoSelectFirstModel: true }, ['off', ''], ['off', '']],
  ])('%s', async (_, flags, [provider, model], expected) => {
    await render(<Form start={{ provider, model }} {...flags} />, { get: get as HttpClient['get'] })
    expect([chosen.provider, chosen.model]).toEqual(expected)
  })

  it('fills in a model once, and asks for models by an encoded id', async () => {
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
  ])('without providers lets the name be typed: %j', async (flags, modelAfter) => {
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
  const answers: ((answer: unknown) => void)[] = []

  beforeEach(async () => {
    answers.length = 0
    await render(<Verification />, {
      post: () => new Promise((resolve) => answers.push(resolve as (answer: unknown) => void)) as never,
    })
  })

  it('shows the outcome of the latest question, whichever is answered first', async () => {
    await act(async () => {
      verification.verify('p', 'a')
      verification.verify('p', 'b')
    })
    await act(async () => answers[0]?.({ valid: true }))
    expect(verification).toMatchObject({ verifying: true, result: undefined })
    await act(async () => answers[1]?.({ valid: false, error: 'unknown model' }))
    expect(verification).toMatchObject({ verifying: false, result: { valid: false, error: 'unknown model' } })
  })

  it('drops what was asked before a reset, though the caller still hears of it', async () => {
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
