import { cliCredentials } from '../backend/areas/cli-credentials'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

test('secrets and limits survive every edit that does not touch them', async ({ page, backend }) => {
  const stored = (id: string) => backend.stateOf(cliCredentials).credentials.find((one) => one.id === id)
  const limits = { is_global: false, enabled: false }
  Object.assign(stored('cli-psql') ?? {}, limits)
  await page.goto('/cli-credentials')
  const row = page.getByRole('row', { name: /stockctl/ })
  await row.getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog', { name: 'Edit CLI Credential' })
  await expect(form.getByLabel('Variable name')).toHaveCount(2)
  await expectAccessible(page)
  await form.getByLabel('Tips').fill('One at a time')
  // A secret can't follow its variable to a new name.
  await form.getByLabel('Variable name').first().fill('TOKEN')
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form.getByLabel('Variable value').first()).toBeFocused()
  await expect(form).toContainText('Enter a value')
  await form.getByLabel('Variable name').first().fill('STOCK_TOKEN')
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-stock')).toMatchObject({
    tips: 'One at a time',
    env: { STOCK_TOKEN: 'secret', STOCK_REGION: 'vn-1' },
  })

  // The names of this one have to be asked for, and the answer fails: its variables are left alone.
  backend.steering.fail('GET /v1/cli-credentials/:id')
  await page.getByRole('row', { name: /psql/ }).getByRole('button', { name: 'Edit' }).click()
  await expect(form).toContainText("Couldn't load the names of the stored variables.", { timeout: 15_000 })
  await form.getByLabel('Tips').fill('Read only')
  backend.steering.clear()
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-psql')).toMatchObject({ ...limits, tips: 'Read only', env: { PGPASSWORD: 'secret' } })

  // Once they are known, another variable stands beside them.
  backend.steering.clear()
  await page.getByRole('row', { name: /psql/ }).getByRole('button', { name: 'Edit' }).click()
  await expect(form.getByLabel('Variable name')).toHaveValue('PGPASSWORD')
  await form.getByRole('button', { name: 'Add Variable' }).click()
  await form.getByLabel('Variable name').last().fill('PGUSER')
  await form.getByLabel('Variable value').last().fill('reader')
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-psql')).toMatchObject({ env: { PGPASSWORD: 'secret', PGUSER: 'reader' } })
})

test('nobody’s secrets are wiped by a failed read, nor given to somebody else', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  const users = () => backend.stateOf(cliCredentials).credentials[0]?.users
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  const read = 'GET /v1/cli-credentials/:id/user-credentials/:userId'
  backend.steering.fail(read)
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await expect(dialog.getByRole('button', { name: 'Try again' })).toBeVisible({ timeout: 15_000 })
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()

  backend.steering.clear()
  await dialog.getByRole('button', { name: 'Try again' }).click()
  await expect(dialog.getByLabel('Variable value').last()).toHaveAttribute('type', 'password')
  await dialog.getByRole('combobox').fill('somebody else')
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await dialog.getByRole('combobox').fill('user-operator')
  await dialog.getByRole('heading').click()
  await dialog.getByLabel('Variable name').first().fill('TOKEN')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByLabel('Variable value').first()).toBeFocused()
  await expect(dialog).toContainText('Enter a value')
  await dialog.getByLabel('Variable name').first().fill('STOCK_TOKEN')
  await dialog.getByLabel('Variable value').last().fill('vn-3')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('User credentials saved')).toBeVisible()
  expect(users()?.get('user-operator')).toEqual({ STOCK_TOKEN: 'secret of Oscar', REGION: 'vn-3' })

  // A pasted id is a choice too, and what was shown of Oscar isn't for Adam.
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await expect(dialog.getByLabel('Variable name')).toHaveCount(2)
  await dialog.getByRole('combobox').fill('user-admin')
  await expect(dialog.getByLabel('Variable name')).toHaveCount(1)
  await dialog.getByLabel('Variable name').fill('SHIFT')
  await dialog.getByLabel('Variable value').fill('late')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('listitem')).toHaveCount(2)
  expect(users()?.get('user-admin')).toEqual({ SHIFT: 'late' })
  expect(users()?.get('user-operator')).toEqual({ STOCK_TOKEN: 'secret of Oscar', REGION: 'vn-3' })
})

test('an agent is granted a program, with limits of its own', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: /Grants/ })
    .click()
  const dialog = page.getByRole('dialog')
  const denied = dialog.getByRole('textbox', { name: 'Override deny args' })
  await expect(dialog.getByText('agent-that-is-gone')).toBeVisible()
  await dialog.getByRole('combobox', { name: 'AI assistant' }).click()
  await page.getByRole('option').first().click()
  await denied.fill('--all, ,--force')

  // What is being written outlives a look at another grant, its end, and a failure to end it.
  const gone = dialog.getByRole('listitem').filter({ hasText: 'agent-that-is-gone' })
  await gone.getByText('agent-that-is-gone').click()
  await expect(denied).not.toHaveValue(/--all/)
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await expect(denied).toHaveValue(/--all/)
  backend.steering.fail(
    'DELETE /v1/cli-credentials/:id/agent-grants/:grantId',
    { code: 'INVALID_REQUEST', message: 'In use' },
    { times: 1 },
  )
  await gone.getByRole('button', { name: 'Revoke grant' }).click()
  await expect(dialog.getByRole('alert')).toHaveText('In use')
  await gone.getByRole('button', { name: 'Revoke grant' }).click()
  await expect(gone).toHaveCount(0)
  await dialog.getByRole('button', { name: 'Grant', exact: true }).click()
  await expect(page.getByText('AI assistant grant created')).toBeVisible()
  const grant = backend.stateOf(cliCredentials).credentials[0]?.grants.at(-1)
  expect(grant).toMatchObject({
    deny_args: ['--all', '--force'],
    deny_verbose: null,
    timeout_seconds: null,
    tips: null,
  })
})

test('a program is found, gets its credential, and loses it again', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  const stored = () => backend.stateOf(cliCredentials).credentials.find(({ binary_name }) => binary_name === 'gh')
  await page.getByRole('button', { name: 'Add Credential' }).click()
  const form = page.getByRole('dialog', { name: 'Add CLI Credential' })
  // What is found of one program is no path of another that was named meanwhile.
  const release = backend.steering.hold('POST /v1/cli-credentials/check-binary')
  await form.getByLabel('Binary Name').fill('psql')
  await form.getByRole('button', { name: 'Check' }).click()
  await form.getByLabel('Binary Name').fill(' gh ')
  await release()
  await settled(page)
  await expect(form.getByLabel('Binary Path')).toHaveValue('')
  // Nor does it take the place of a path that was typed meanwhile.
  const releaseNext = backend.steering.hold('POST /v1/cli-credentials/check-binary')
  await form.getByRole('button', { name: 'Check' }).click()
  await form.getByLabel('Binary Path').fill('/opt/gh')
  await releaseNext()
  await expect(form).toContainText('Found at /usr/bin/gh')
  await expect(form.getByLabel('Binary Path')).toHaveValue('/opt/gh')
  await form.getByRole('button', { name: 'Check' }).click()
  await expect(form.getByLabel('Binary Path')).toHaveValue('/usr/bin/gh')

  await form.getByRole('button', { name: 'Add Variable' }).click()
  await form.getByLabel('Variable name').fill('GH-TOKEN')
  await form.getByLabel('Variable value').fill('secret')
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form.getByLabel('Variable name')).toBeFocused()
  await expect(form).toContainText('"GH-TOKEN" is not a valid env variable name')
  await form.getByLabel('Variable name').fill('GH_TOKEN')
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form).toBeHidden()
  expect(stored()).toMatchObject({ binary_path: '/usr/bin/gh', timeout_seconds: 30, env: { GH_TOKEN: 'secret' } })

  await page.getByRole('row', { name: /^gh/ }).getByRole('button', { name: 'User Credentials' }).click()
  await expect(page.getByRole('dialog', { name: 'User Credentials' })).toBeVisible()
  await page.keyboard.press('Escape')
  await page.getByRole('row', { name: /^gh/ }).getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect.poll(stored).toBeUndefined()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByRole('row', { name: /^gh/ })).toHaveCount(0)
  // The window closed before must not ask once more for what is gone.
  expect(backend.steering.calls('GET /v1/cli-credentials/:id/user-credentials')).toHaveLength(1)
})

test('choosing somebody who has variables already opens them, beside what was typed', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  await dialog.getByRole('button', { name: 'Add' }).click()
  await dialog.getByLabel('Variable name').fill('SHIFT')
  await dialog.getByLabel('Variable value').fill('late')
  await dialog.getByRole('combobox').fill('Oscar')
  await page.getByRole('option', { name: /user-operator/ }).click()
  await expect(dialog.getByLabel('Variable name')).toHaveCount(3)
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('User credentials saved')).toBeVisible()
  const users = backend.stateOf(cliCredentials).credentials[0]?.users
  expect(users?.get('user-operator')).toEqual({ STOCK_TOKEN: 'secret of Oscar', REGION: 'vn-2', SHIFT: 'late' })
})

test('variables of a person may have any name: one that is stored blocks no save', async ({ page, backend }) => {
  const users = backend.stateOf(cliCredentials).credentials[0]?.users
  users?.set('user-operator', { 'npm-token': 'n', REGION: 'vn-2' })
  // Some servers hand out what they keep.
  backend.steering.answer('GET /v1/cli-credentials/:id/user-credentials/:userId', {
    env: { 'npm-token': 'n', REGION: 'vn-2' },
  })
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await dialog.getByLabel('Variable value').last().fill('vn-3')
  await dialog.getByRole('button', { name: 'Add Variable' }).click()
  await dialog.getByLabel('Variable name').last().fill('cache-key')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByLabel('Variable value').last()).toBeFocused()
  await dialog.getByLabel('Variable value').last().fill('c')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('User credentials saved')).toBeVisible()
  expect(users?.get('user-operator')).toEqual({ 'npm-token': 'n', REGION: 'vn-3', 'cache-key': 'c' })
})

test('the next person is chosen once the variables of the former are saved', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  const person = dialog.getByRole('combobox')
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await dialog.getByLabel('Variable value').last().fill('vn-3')
  const release = backend.steering.hold('PUT /v1/cli-credentials/:id/user-credentials/:userId')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(person).toBeDisabled()
  await expect(person).toHaveValue(/user-operator/)
  await release()
  await expect(dialog.getByRole('listitem')).toHaveCount(1)
})
