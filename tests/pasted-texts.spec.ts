import type { Locator } from '@playwright/test'
import { channelPath } from '../app/renderer/foundation/routes'
import { channels } from '../backend/areas/channels'
import { cliCredentials } from '../backend/areas/cli-credentials'
import { speech } from '../backend/areas/speech'
import { LOTUS_WEBSITE } from '../backend/samples/channels'
import { expect, test } from './app'

test.beforeEach(({ context }) => context.grantPermissions(['clipboard-read', 'clipboard-write']))

async function paste(field: Locator, text: string) {
  await field.focus()
  await field.evaluate((_, copied) => navigator.clipboard.writeText(copied), text)
  await field.press('ControlOrMeta+v')
}

test('a pasted list of users is split into its lines, and a pasted token loses invisible characters', async ({
  page,
  backend,
}) => {
  const club = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')
  if (club) club.instance.config = {}
  await page.goto('/channels/channel-lotus-club?advanced=1')
  await paste(page.getByLabel('Allowed Users'), '386246614\r\n990001\r\n\u200B990002 \r\n')
  await expect(page.getByRole('button', { name: /^Remove: / })).toHaveCount(3)
  await page.getByRole('button', { name: 'Save Config' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(club?.instance.config).toEqual({ allow_from: ['386246614', '990001', '990002'] })

  await page.getByRole('tab', { name: 'Credentials' }).click()
  const token = page.getByLabel('Bot Token')
  await paste(token, ' 628810:AAH\u200Bx-night\u00A0\n')
  await expect(token).toHaveValue('628810:AAHx-night')
  await token.press('ControlOrMeta+z')
  await expect(token).toHaveValue('')

  // Phone keyboards insert text from the clipboard as typed text, with a space after it.
  await page.keyboard.insertText('628810:AAHx-day ')
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  await expect.poll(() => club?.instance.credentials).toMatchObject({ token: '628810:AAHx-day' })
})

test("a semicolon doesn't split a list of arguments, and a secret keeps its spaces but no invisible characters", async ({
  page,
  backend,
}) => {
  await page.goto('/cli-credentials')
  await page
    .getByRole('row', { name: /stockctl/ })
    .getByRole('button', { name: 'Edit' })
    .click()
  const form = page.getByRole('dialog', { name: 'Edit CLI Credential' })
  const denied = form.getByLabel('Deny Args')
  await denied.fill('')
  await paste(denied, '&&, ;, |\n')
  const [typed, pasted] = [form.getByLabel('Variable value').first(), form.getByLabel('Variable value').last()]
  await typed.pressSequentially(' Bearer ')
  await paste(pasted, '\u200B - \n')
  await form.getByRole('button', { name: 'Update' }).click()
  await expect(form).toBeHidden()
  expect(backend.stateOf(cliCredentials).credentials.find(({ id }) => id === 'cli-stock')).toMatchObject({
    deny_args: ['&&', ';', '|'],
    env: { STOCK_TOKEN: ' Bearer ', STOCK_REGION: ' - ' },
  })
})

test('accepts websites on one line, and in any usual spelling', async ({ page, backend }) => {
  const shop = backend.stateOf(channels).channels.find(({ instance }) => instance.id === LOTUS_WEBSITE)
  await page.goto(channelPath(LOTUS_WEBSITE))
  // Anything else than a single plain URL is left to the server's validation.
  const asTyped = ['https://*.d.example', 'https://e.example/ https://f.example/', 'lan@g.example', 'https//h.example']
  await page
    .getByLabel('Allowed websites')
    .fill(['https://a.example/, b.example;', 'https://C.example/home?page=1 ', ...asTyped].join('\n'))
  await page.getByRole('button', { name: 'Save' }).click()
  const sites = ['https://a.example', 'https://b.example', 'https://c.example', ...asTyped]
  await expect.poll(() => shop?.instance.config?.allowed_origins).toEqual(sites)
  await expect(page.getByLabel('Allowed websites')).toHaveValue(sites.join('\n'))
})

test('a new key replaces the stored one', async ({ page, backend }) => {
  await page.goto('/tts')
  const key = page.getByLabel('API Key')
  await expect(key).toHaveValue('***')
  await paste(key, 'AIza-new\n')
  await expect(key).toHaveValue('AIza-new')
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Config saved')).toBeVisible()
  expect(backend.stateOf(speech).config.gemini).toMatchObject({ api_key: 'AIza-new' })
})
