import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const entry = (message: string, level = 'info') => ({ timestamp: Date.now(), level, message })

test('follows the log at a level, filters it, and continues while another screen is open', async ({
  page,
  backend,
}) => {
  await page.goto('/logs')
  const lines = page.getByRole('log')
  backend.faults.fail('logs.tail', undefined, { times: 1 })
  await page.getByRole('button', { name: 'Start' }).click()
  await expect(lines).toHaveText('logs.tail is not available on this backend.')
  await page.getByRole('combobox', { name: 'Log level' }).click()
  await page.getByRole('option', { name: 'ERROR' }).click()
  await expect(page.getByText('Live tailing at error level')).toBeVisible()
  // The select has been removed, so the focus must have moved to an element around it.
  await expect(page.locator('main:focus, main :focus')).toBeAttached()
  await expect(lines).toContainText('[ERROR] [provider] model call failed, switched to the next provider status=529')
  await expectAccessible(page)

  // From here on only the test writes to the log.
  backend.faults.respond('logs.tail', {})
  await page.getByRole('button', { name: 'Stop' }).click()
  await page.getByRole('button', { name: 'Start' }).click()
  await page.getByRole('searchbox').fill('quận')
  backend.send('log', { ...entry('one', 'warn'), attrs: { shop: 'QUẬN 1' } })
  backend.send('log', { ...entry('two', 'warn'), attrs: { quận: '1' } })
  await expect(lines).toHaveText(/^.+ \[WARN\] one shop=QUẬN 1$/)
  await page.getByRole('button', { name: 'ERROR' }).click()
  await expect(lines).toHaveText('No logs match filter.')

  await page.getByRole('link', { name: 'API Keys' }).click()
  await expect(page.getByRole('heading', { name: 'API Keys' })).toBeVisible()
  await page.getByRole('link', { name: 'Logs' }).click()
  await expect(page.getByRole('button', { name: 'Stop' })).toBeVisible()
  await expect(lines).toContainText('[WARN] two')

  // The tail ends with its connection, and must be restarted exactly once.
  const before = backend.faults.requests('logs.tail').length
  backend.dropSockets()
  await expect.poll(() => backend.faults.requests('logs.tail').slice(before)).toHaveLength(1)
  expect(backend.faults.requests('logs.tail').at(-1)?.params).toEqual({ action: 'start', level: 'error' })
  await page.getByRole('button', { name: 'Clear', exact: true }).click()
  await expect(lines).toHaveText('Waiting for logs...')
})

test("limits the number of lines, follows the newest ones, and doesn't move while the user reads older ones", async ({
  page,
  backend,
}) => {
  await page.goto('/logs')
  const lines = page.getByRole('log')
  await expect(lines).toBeVisible()
  const write = (from: number, to: number) => {
    for (let line = from; line < to; line += 1) backend.send('log', entry(`line ${line}.`))
  }
  write(0, 1200)
  await expect(page.getByText('500/500')).toBeVisible()
  await expect(lines.getByText('line 1199.')).toBeInViewport()
  await expect(lines.getByText('line 699.')).toHaveCount(0)

  await lines.hover()
  await page.mouse.wheel(0, -200)
  const oldLine = lines.getByText('line 900.')
  await oldLine.scrollIntoViewIfNeeded()
  const position = await oldLine.boundingBox()
  write(1200, 2000)
  await page.waitForTimeout(500)
  expect(await oldLine.boundingBox()).toEqual(position)
  await lines.press('End')
  await expect(lines.getByText('line 1999.')).toBeInViewport()
})
