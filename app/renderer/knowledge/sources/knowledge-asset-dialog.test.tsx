import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, Suspense } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { type KnowledgeAsset, KnowledgeAssetDialog, type KnowledgeSubmitState } from './knowledge-asset-dialog'

beforeAll(() => translator.load())

let root: Root
const onSubmit = vi.fn()
const cache = new QueryClient()

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  onSubmit.mockReset()
  root = createRoot(document.createElement('div'))
})
afterEach(() => {
  act(() => root.unmount())
  vi.unstubAllGlobals()
})

const show = (asset: KnowledgeAsset, submitState: KnowledgeSubmitState = 'idle') =>
  act(async () =>
    root.render(
      <QueryClientProvider client={cache}>
        <Suspense>
          <KnowledgeAssetDialog
            open
            onOpenChange={() => {}}
            asset={asset}
            submitState={submitState}
            onSubmit={onSubmit}
          />
        </Suspense>
      </QueryClientProvider>,
    ),
  )

const title = () => document.querySelector('input[aria-required]') as HTMLInputElement
const submitButton = () => document.querySelector('button[type=submit]') as HTMLButtonElement

function type(text: string) {
  act(() => {
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(title(), text)
    title().dispatchEvent(new Event('input', { bubbles: true }))
  })
}

test('requires a title, and submits the trimmed values', async () => {
  await show({ mediaRefId: ' m1 ', annotation: ' Prices ' })
  expect([title().value, submitButton().disabled]).toEqual(['', true])
  type('  ')
  expect(submitButton().disabled).toBe(true)
  type(' Menu ')
  await act(async () => submitButton().click())
  expect(onSubmit.mock.calls).toEqual([
    [{ mediaRefId: 'm1', title: 'Menu', annotation: 'Prices', deliveryPolicy: 'internal_only' }],
  ])
})

test('keeps the typed title when the asset gets a target, and resets the form for another file', async () => {
  await show({ mediaRefId: 'm1', fileName: 'menu.jpg' })
  type('Tết menu')
  await show({ mediaRefId: 'm1', fileName: 'menu.jpg', mode: 'update', target: { sourceId: 's1', title: 'Menu' } })
  expect(title().value).toBe('Tết menu')
  await show({ mediaRefId: 'm2', fileName: 'other.jpg' })
  expect(title().value).toBe('other.jpg')
})

test('can submit again after the file was added or has failed, but not while it is being added', async () => {
  const asset: KnowledgeAsset = { mediaRefId: 'm1', title: 'Menu' }
  await show(asset, 'adding')
  expect(submitButton().disabled).toBe(true)
  await show(asset, 'already')
  expect(submitButton().disabled).toBe(false)
  await show(asset, 'error')
  expect([submitButton().disabled, submitButton().textContent]).toEqual([false, 'Retry'])
})
