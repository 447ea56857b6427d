import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, it, vi } from 'vitest'
import { ClientsContext } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { HttpClient } from '@/foundation/connection/http-client'
import { ToolNameSelect } from './tool-name-select'
import { BUILTIN_TOOLS } from './use-builtin-tools'

const TOOLS = [
  { name: 'exec', display_name: 'Run a command', enabled: true },
  { name: 'datetime', display_name: '', enabled: true },
]

let unmount = () => {}
afterEach(() => {
  unmount()
  vi.unstubAllGlobals()
})

async function open(value: string[]) {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  const cache = new QueryClient()
  cache.setQueryData(BUILTIN_TOOLS, TOOLS)
  const onChange = vi.fn()
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  unmount = () => act(() => root.unmount())
  await act(async () =>
    root.render(
      <QueryClientProvider client={cache}>
        <ClientsContext value={{ ws: {} as GatewayClient, http: {} as HttpClient }}>
          <ToolNameSelect value={value} onChange={onChange} />
        </ClientsContext>
      </QueryClientProvider>,
    ),
  )
  const field = document.querySelector('input') as HTMLInputElement
  return {
    field,
    onChange,
    suggestions: () => [...document.querySelectorAll('[role=option] code')].map((name) => name.textContent),
    async type(text: string) {
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text)
      await act(async () => field.dispatchEvent(new Event('input', { bubbles: true })))
    },
    press: (key: string) => act(async () => field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))),
  }
}

it.each<[string, string[], string, string, string[] | undefined]>([
  ['a name of one’s own', ['exec'], ' my_tool ', 'Enter', ['exec', 'my_tool']],
  ['a name before a comma', [], 'exec', ',', ['exec']],
  ['nothing for a name that is there', ['exec'], 'exec', 'Enter', undefined],
  ['nothing for blanks', [], '  ', 'Enter', undefined],
  ['the last name away', ['exec', 'edit'], '', 'Backspace', ['exec']],
  ['nothing while there is text', ['exec'], 'e', 'Backspace', undefined],
  ['nothing without names', [], '', 'Backspace', undefined],
])('takes %s', async (_, value, text, key, expected) => {
  const { field, onChange, type, press } = await open(value)
  await type(text)
  await press(key)
  expect(onChange.mock.calls).toEqual(expected ? [[expected]] : [])
  if (key !== 'Backspace') expect(field.value).toBe('')
})

it('suggests the built-in tools that are left, by name or label', async () => {
  const { suggestions, type, press, onChange } = await open(['datetime'])
  await type('COMM')
  expect(suggestions()).toEqual(['exec'])
  await press('ArrowDown')
  await press('Enter')
  expect(onChange).toHaveBeenCalledWith(['datetime', 'exec'])
  await type('date')
  expect(suggestions()).toEqual([])
})
