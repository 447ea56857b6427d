import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, useEffect, useState } from 'react'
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
  { name: 'read, write', display_name: 'Files', enabled: true },
]

let unmount = () => {}
afterEach(() => {
  unmount()
  vi.unstubAllGlobals()
})

function Form({ begun, onChange }: { begun: string[]; onChange: (names: string[]) => void }) {
  const [value, setValue] = useState(begun)
  useEffect(() => void onChange(value), [value, onChange])
  return <ToolNameSelect value={value} onChange={setValue} />
}

async function open(begun: string[]) {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  const cache = new QueryClient()
  cache.setQueryData(BUILTIN_TOOLS, TOOLS)
  let chosen = begun
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  unmount = () => act(() => root.unmount())
  await act(async () =>
    root.render(
      <QueryClientProvider client={cache}>
        <ClientsContext value={{ ws: {} as GatewayClient, http: {} as HttpClient }}>
          <Form begun={begun} onChange={(names) => (chosen = names)} />
        </ClientsContext>
      </QueryClientProvider>,
    ),
  )
  const field = document.querySelector('input') as HTMLInputElement
  return {
    field,
    chosen: () => chosen,
    suggestions: () => [...document.querySelectorAll('[role=option] code')].map((name) => name.textContent),
    async type(text: string) {
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text)
      await act(async () => field.dispatchEvent(new Event('input', { bubbles: true })))
    },
    press: (key: string) => act(async () => field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))),
  }
}

it.each<[string, string[], string, string, string[]]>([
  ['adds a custom name', ['exec'], ' my_tool ', 'Enter', ['exec', 'my_tool']],
  ['adds a name at a comma', [], 'exec', ',', ['exec']],
  ['ignores a name that is already listed', ['exec'], 'exec', 'Enter', ['exec']],
  ['ignores blanks', [], '  ', 'Enter', []],
  ['removes the last name with Backspace', ['exec', 'edit'], '', 'Backspace', ['exec']],
  ['keeps the names while Backspace edits a text', ['exec'], 'e', 'Backspace', ['exec']],
  ['ignores Backspace without names', [], '', 'Backspace', []],
])('%s', async (_, value, text, key, expected) => {
  const { field, chosen, type, press } = await open(value)
  await type(text)
  await press(key)
  expect(chosen()).toEqual(expected)
  if (key !== 'Backspace') expect(field.value).toBe('')
})

it('keeps a search as text when the field loses focus', async () => {
  const { field, chosen, type } = await open(['exec'])
  for (const [text, kept] of [
    ['my_tool', 'my_tool'],
    ['exec', ''],
  ] as const) {
    await type(text)
    await act(async () => {
      field.focus()
      field.blur()
    })
    expect([chosen(), field.value]).toEqual([['exec'], kept])
  }
})

it('suggests built-in tools that are not listed yet, by name or label', async () => {
  const { suggestions, type, press, chosen } = await open(['datetime'])
  await type('COMM')
  expect(suggestions()).toEqual(['exec'])
  await press('ArrowDown')
  await press('Enter')
  await type('Files')
  await press('ArrowDown')
  await press('Enter')
  expect(chosen()).toEqual(['datetime', 'exec', 'read, write'])
  await type('date')
  expect(suggestions()).toEqual([])
})
