import { speech } from '../backend/areas/speech'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('selects and plays a voice, and keeps the stored key', async ({ page, backend }) => {
  await page.goto('/tts')
  await page.getByRole('button', { name: /^Voice: River/ }).click()
  await page.getByRole('searchbox', { name: 'Select a voice…' }).fill('sto')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: /^Voice: Stone/ })).toBeFocused()
  await expectAccessible(page)
  await page.getByLabel('Text to synthesize').fill('Xin chào')
  await page.keyboard.press('Home')
  await page.getByRole('button', { name: '[sighs]', exact: true }).click()
  await page.getByRole('button', { name: '[laughs]', exact: true }).click()
  await expect(page.getByLabel('Text to synthesize')).toHaveValue('[sighs] [laughs] Xin chào')
  await page.getByRole('button', { name: 'Play' }).click()
  await expect(page.getByRole('button', { name: 'Stop' })).toBeVisible()
  expect(backend.faults.requests('POST /v1/tts/synthesize')[0]?.params).toEqual({
    text: '[sighs] [laughs] Xin chào',
    provider: 'gemini',
    voice_id: 'stone',
    model_id: 'speech-2',
  })

  const reject = () => new Response('This voice is not for sale', { status: 400 })
  backend.faults.respond('POST /v1/tts/config', reject, { times: 1 })
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('This voice is not for sale')).toHaveCount(2)
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Config saved')).toBeVisible()
  expect(backend.stateOf(speech).config.gemini).toMatchObject({ api_key: 'a stored key', voice: 'stone' })
  await expect(page.getByRole('button', { name: 'Save Changes' })).toBeHidden()
})

test("doesn't save over a configuration that couldn't be loaded", async ({ page, backend }) => {
  backend.faults.fail('GET /v1/tts/config')
  await page.goto('/tts')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible({ timeout: 15_000 })
  await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  backend.faults.clear()
  await page.getByRole('button', { name: 'Refresh' }).click()
  await page.getByRole('button', { name: 'OpenAI' }).click()
  // The entered key isn't stored yet, so it can't be used for speech.
  await page.getByLabel('API Key').fill('a new key')
  await expect(page.getByText('Test Playground')).toHaveCount(0)
  await page.getByRole('button', { name: 'Test connection' }).click()
  await expect(page.getByText('Connection successful')).toBeVisible()
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Test Playground')).toBeVisible()
})

test('accepts negative parameters, and keeps the sample text when the provider changes', async ({ page, backend }) => {
  const { config } = backend.stateOf(speech)
  Object.assign(config, { provider: 'a newer one', openai: { api_key: 'a stored key' }, minimax: null })
  await page.goto('/tts')
  await expect(page.getByRole('button', { name: 'a newer one', pressed: true })).toBeVisible()
  await page.getByRole('button', { name: 'Google Gemini' }).click()
  await expect(page.getByRole('combobox', { name: 'Mood' })).toHaveText('As the text has it')
  const pitch = page.getByLabel('Pitch')
  await pitch.clear()
  await expect(pitch).toHaveValue('')
  await pitch.pressSequentially('-3')
  await expect(pitch).toHaveValue('-3')

  const sample = page.getByLabel('Text to synthesize')
  await sample.fill('Xin chào')
  await page.getByRole('button', { name: 'OpenAI' }).click()
  await expect(sample).toHaveValue('Xin chào')
  backend.faults.fail('POST /v1/tts/synthesize', { message: 'No voice is left this month' })
  await page.getByRole('button', { name: 'Play' }).click()
  await expect(page.getByText('No voice is left this month', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Config saved')).toBeVisible()
  expect(backend.stateOf(speech).config).toMatchObject({
    provider: 'openai',
    openai: { params: {} },
    gemini: { params: { pitch: -3 } },
  })
})
