import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { createMemoryRouter, RouterProvider, useParams } from 'react-router'
import { expect, test, vi } from 'vitest'
import { useToastStore } from '../session/toast-store'
import { translatorReady } from '../texts/translator'
import { ErrorBoundary } from './error-boundary'

test('shows an error in place of a record that fails to render, until another record is opened', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await translatorReady
  const page = document.createElement('div')
  const screen = (
    <>
      <p>Beside it</p>
      <ErrorBoundary>
        <RecordView />
      </ErrorBoundary>
    </>
  )
  const router = createMemoryRouter([{ path: '/records/:id', element: screen }], {
    initialEntries: ['/records/broken'],
  })

  await act(async () => createRoot(page).render(<RouterProvider router={router} />))
  expect(page.textContent).toBe('Beside itSomething went wrong rendering this section.Retry')
  expect(useToastStore.getState().toasts).toMatchObject([
    { variant: 'destructive', title: 'TypeError', message: 'No such field' },
  ])
  expect(log.mock.calls.flat()).toContainEqual(new TypeError('No such field\nat line 3'))

  await act(() => router.navigate('/records/whole'))
  expect(page.textContent).toBe('Beside itRecord whole')
  vi.unstubAllGlobals()
})

function RecordView() {
  const { id } = useParams()
  if (id === 'broken') throw new TypeError('No such field\nat line 3')
  return `Record ${id}`
}
