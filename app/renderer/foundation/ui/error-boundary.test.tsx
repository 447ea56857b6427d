import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { useToastStore } from '../session/toast-store'
import { translatorReady } from '../texts/translator'
import { ErrorBoundary } from './error-boundary'

test('a part that fails to render is replaced, reported and leaves the rest alone', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await translatorReady
  const page = document.createElement('div')

  await act(async () =>
    createRoot(page).render(
      <>
        <p>Beside it</p>
        <ErrorBoundary>
          <Broken />
        </ErrorBoundary>
      </>,
    ),
  )

  expect(page.textContent).toBe('Beside itSomething went wrong rendering this section.Retry')
  expect(useToastStore.getState().toasts).toMatchObject([
    { variant: 'destructive', title: 'TypeError', message: 'No such field' },
  ])
  expect(log.mock.calls.flat()).toContainEqual(new TypeError('No such field\nat line 3'))
  vi.unstubAllGlobals()
})

function Broken(): never {
  throw new TypeError('No such field\nat line 3')
}
