import { expect, test } from 'vitest'
import { type AppToolkitConnection, accountOf, googleAccountsOf, stateOf } from './app-toolkit'

const app = (fields: Partial<AppToolkitConnection>): AppToolkitConnection => ({ toolkit: 'gmail', ...fields })

test.each([
  [{ connected: false, status: 'ACTIVE' }, 'connected'],
  [{ connected: true, status: 'error' }, 'connected'],
  [{ status: ' Pending ' }, 'pending'],
  [{ status: 'expired' }, 'unknown'],
  [{ status: '' }, 'disconnected'],
  [{}, 'disconnected'],
])('the state of %o is %s', (fields, state) => {
  expect(stateOf(app(fields))).toBe(state)
})

test("an account is shown by its first name that isn't empty", () => {
  expect(accountOf(app({ account_display_name: ' ', external_account_label: ' Lan ' }))).toBe('Lan')
  expect(accountOf(app({}))).toBeUndefined()
})

test('lists the Google accounts of connected apps, ignoring upper and lower case', () => {
  const lan = { connected: true, external_account_email: 'Lan@lotus.example' }
  expect(
    googleAccountsOf([
      app({ ...lan, toolkit: 'gmail' }),
      app({ ...lan, toolkit: 'googledrive', external_account_email: 'lan@LOTUS.example ' }),
      app({ ...lan, toolkit: 'slack' }),
      // Here only `connected` counts, not the status.
      app({ toolkit: 'googledocs', status: 'active', external_account_email: 'other@lotus.example' }),
    ]),
  ).toEqual([['lan@lotus.example', ['gmail', 'googledrive']]])
})
