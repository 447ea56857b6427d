import { cliCredentials } from '../backend/areas/cli-credentials'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

test("keeps secrets and limits that an edit doesn't change", async ({ page, backend }) => {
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
  // A renamed variable needs its value again, because the stored secret can't be read.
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

  // The variable names of this credential are fetched separately. If that fails, its variables must stay unchanged.
  backend.faults.fail('GET /v1/cli-credentials/:id')
  await page.getByRole('row', { name: /psql/ }).getByRole('button', { name: 'Edit' }).click()
  await expect(form).toContainText("Couldn't load the names of the stored variables.", { timeout: 15_000 })
  await form.getByLabel('Tips').fill('Read only')
  backend.faults.clear()
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-psql')).toMatchObject({ ...limits, tips: 'Read only', env: { PGPASSWORD: 'secret' } })

  // After a successful fetch, a new variable is added to the stored ones.
  backend.faults.clear()
  await page.getByRole('row', { name: /psql/ }).getByRole('button', { name: 'Edit' }).click()
  await expect(form.getByLabel('Variable name')).toHaveValue('PGPASSWORD')
  await form.getByRole('button', { name: 'Add Variable' }).click()
  await form.getByLabel('Variable name').last().fill('PGUSER')
  await form.getByLabel('Variable value').last().fill('reader')
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-psql')).toMatchObject({ env: { PGPASSWORD: 'secret', PGUSER: 'reader' } })
})

test("a failed fetch doesn't delete a user's secrets, and another user doesn't get them", async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  const users = () => backend.stateOf(cliCredentials).credentials[0]?.users
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  const read = 'GET /v1/cli-credentials/:id/user-credentials/:userId'
  backend.faults.fail(read)
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await expect(dialog.getByRole('button', { name: 'Try again' })).toBeVisible({ timeout: 15_000 })
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()

  backend.faults.clear()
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

  // Entering another user's id selects that user, and removes Oscar's variables from the form.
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

test('grants a program to an agent, with separate limits', async ({ page, backend }) => {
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

  // The unsaved grant survives opening another one and revoking it, even if that fails at first.
  const gone = dialog.getByRole('listitem').filter({ hasText: 'agent-that-is-gone' })
  await gone.getByText('agent-that-is-gone').click()
  await expect(denied).not.toHaveValue(/--all/)
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await expect(denied).toHaveValue(/--all/)
  backend.faults.fail(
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

test('finds a program, creates its credential and deletes it', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  const stored = () => backend.stateOf(cliCredentials).credentials.find(({ binary_name }) => binary_name === 'gh')
  await page.getByRole('button', { name: 'Add Credential' }).click()
  const form = page.getByRole('dialog', { name: 'Add CLI Credential' })
  // The result of a check must not become the path of another program that was entered since then.
  const release = backend.faults.hold('POST /v1/cli-credentials/check-binary')
  await form.getByLabel('Binary Name').fill('psql')
  await form.getByRole('button', { name: 'Check' }).click()
  await form.getByLabel('Binary Name').fill(' gh ')
  await release()
  await settled(page)
  await expect(form.getByLabel('Binary Path')).toHaveValue('')
  // Nor may it overwrite a path that was entered since then.
  const releaseNext = backend.faults.hold('POST /v1/cli-credentials/check-binary')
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
  // The closed dialog must not refetch the deleted credential.
  expect(backend.faults.requests('GET /v1/cli-credentials/:id/user-credentials')).toHaveLength(1)
})

test('choosing a user with stored variables adds them to the entered ones', async ({ page, backend }) => {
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

test("accepts any variable name in a user's credentials", async ({ page, backend }) => {
  const users = backend.stateOf(cliCredentials).credentials[0]?.users
  users?.set('user-operator', { 'npm-token': 'n', REGION: 'vn-2' })
  // Some servers return the stored values.
  backend.faults.respond('GET /v1/cli-credentials/:id/user-credentials/:userId', {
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

test("the user can't be changed while their variables are being saved", async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'User Credentials' })
    .click()
  const dialog = page.getByRole('dialog', { name: 'User Credentials' })
  const person = dialog.getByRole('combobox')
  await dialog.getByRole('button', { name: 'Edit' }).click()
  await dialog.getByLabel('Variable value').last().fill('vn-3')
  const release = backend.faults.hold('PUT /v1/cli-credentials/:id/user-credentials/:userId')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(person).toBeDisabled()
  await expect(person).toHaveValue(/user-operator/)
  await release()
  await expect(dialog.getByRole('listitem')).toHaveCount(1)
})
