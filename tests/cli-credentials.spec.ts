import { cliCredentials } from '../backend/areas/cli-credentials'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('secrets survive every edit that does not touch them', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  const stored = (id: string) => backend.stateOf(cliCredentials).credentials.find((one) => one.id === id)
  const row = page.getByRole('row', { name: /stockctl/ })
  await row.getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog', { name: 'Edit CLI Credential' })
  await expect(form.getByLabel('Variable name')).toHaveCount(2)
  await expectAccessible(page)
  await form.getByLabel('Tips').fill('One at a time')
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
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(stored('cli-psql')).toMatchObject({ tips: 'Read only', env: { PGPASSWORD: 'secret' } })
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
  await dialog.getByLabel('Variable value').last().fill('vn-3')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('User credentials saved')).toBeVisible()
  expect(users()?.get('user-operator')).toEqual({ STOCK_TOKEN: 'secret of Oscar', REGION: 'vn-3' })
})

test('an agent is granted a program, with limits of its own', async ({ page, backend }) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: /Grants/ })
    .click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('agent-that-is-gone')).toBeVisible()
  await dialog.getByRole('combobox', { name: 'AI assistant' }).click()
  await page.getByRole('option').first().click()
  await dialog.getByLabel('Override deny args').fill('--all, ,--force')

  // What is being written outlives the end of another grant, and a failure to end it.
  const gone = dialog.getByRole('listitem').filter({ hasText: 'agent-that-is-gone' })
  backend.steering.fail('DELETE /v1/cli-credentials/:id/agent-grants/:grantId', { message: 'In use' }, { times: 1 })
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
