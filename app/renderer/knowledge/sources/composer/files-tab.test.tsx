import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, Suspense } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { ClientsContext } from '@/foundation/connection/clients'
import type { HttpClient } from '@/foundation/connection/http-client'
import { translator } from '@/foundation/texts/translator'
import type { WorkspaceEntry } from '../workspace-picker-items'
import { FilesTab } from './files-tab'

beforeAll(() => translator.load())

const http = { post: vi.fn() }
const onClose = vi.fn()
let page: HTMLElement
let root: Root

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.resetAllMocks()
  page = document.body.appendChild(document.createElement('div'))
  root = createRoot(page)
})
afterEach(() => {
  act(() => root.unmount())
  page.remove()
  vi.unstubAllGlobals()
})

const entries: WorkspaceEntry[] = [
  { name: 'shops', path: '/shops', is_dir: true, size: 0 },
  { name: 'all.zip', path: 'shops/all.zip', is_dir: false, size: 5 },
  { name: 'hue.md', path: 'shops/hue.md', is_dir: false, size: 5 },
  { name: 'menu.csv', path: 'menu.csv', is_dir: false, size: 5 },
]

const input = () => page.querySelector('[role=combobox]') as HTMLInputElement
const press = (key: string) =>
  act(async () => input().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })))
const button = (text: string) =>
  [...page.querySelectorAll('button')].find((one) => one.textContent === text) as HTMLButtonElement
const options = () => [...page.querySelectorAll('[role=option]')].map((option) => option.textContent)

function type(text: string) {
  return act(async () => {
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input(), text)
    input().dispatchEvent(new Event('input', { bubbles: true }))
  })
}

test('previews only the selected files, and confirms only new or changed ones', async () => {
  await act(async () =>
    root.render(
      <QueryClientProvider client={new QueryClient()}>
        <ClientsContext value={{ http: http as unknown as HttpClient, ws: undefined as never }}>
          <Suspense>
            <FilesTab teamId="t1" listFiles={async () => entries} onError={() => {}} onClose={onClose} />
          </Suspense>
        </ClientsContext>
      </QueryClientProvider>,
    ),
  )
  await act(() => vi.waitFor(() => expect(options()).toHaveLength(4)))
  await type('menu')
  expect(input().value).toBe('@menu')
  expect(options()).toHaveLength(1)
  await press('Enter')
  expect(input().value).toBe('@')
  // The arrow keys skip the ZIP archive and the file that was just selected.
  await press('ArrowUp')
  await press('ArrowDown')
  await press('Enter')
  expect(page.textContent).toContain('0 selected of 1 supported files')
  await act(async () => (page.querySelector('[aria-label="hue.md"]') as HTMLElement).click())
  expect(page.textContent).toContain('2 files ready for preview.')

  http.post.mockImplementation(async (_path, { sources }) => ({
    sources,
    preview: [
      { path: 'menu.csv', state: 'already_current' },
      { path: 'shops/hue.md', state: 'update' },
    ],
  }))
  await act(async () => button('Preview').click())
  await act(async () => button('Confirm selected files').click())
  const sent = http.post.mock.calls.map(([path, { sources }]) => [
    path,
    ...sources.map((one: { workspace_file: string }) => one.workspace_file),
  ])
  expect(sent).toEqual([
    ['/v1/knowledge/workspace/preview', 'menu.csv', 'shops/hue.md'],
    ['/v1/knowledge/workspace/confirm', 'shops/hue.md'],
  ])
  expect(onClose).toHaveBeenCalledOnce()
})
