import { readFile } from 'node:fs/promises'
import { sampleMedia, textMedia } from '../backend/media'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { openConversation, timeline } from './conversation'

const FROM_ZALO = `[Forwarded from Lan at 3 March]
Please look at <media:image> and [Video received: 12 s]
[Replying to Minh]
When does it arrive?
[/Replying]
<file name="notes.md" mime=""># Notes

- two lids missing</file>
Coordinates: 10.7769, 106.7009`

test('renders quotes, files and coordinates in a message from a chat platform', async ({ page, backend }) => {
  const files = [sampleMedia('tet-menu.jpg'), textMedia('prices.csv', 'drink,price')]
  await openConversation(page, backend, [{ role: 'user', content: FROM_ZALO, media_refs: files }])
  const message = timeline(page)
  await expect(message).toContainText(
    /Forwarded from Lan · 3 March.*Video received: 12 s.*Please look at.*notes.md.*Replying to Minh.*10.7769, 106.7009.*tet-menu.jpg.*prices.csv/s,
  )
  await expectAccessible(page)

  await message.getByRole('button', { name: 'notes.md' }).click()
  const dialog = page.getByRole('dialog', { name: 'notes.md' })
  await expect(dialog.getByRole('listitem')).toHaveText('two lids missing')
  const download = page.waitForEvent('download')
  await dialog.getByRole('button', { name: 'Download' }).click()
  const saved = await download
  expect(saved.suggestedFilename()).toBe('notes.md')
  expect(await readFile(await saved.path(), 'utf8')).toBe('# Notes\n\n- two lids missing')
})

test('a tool call shows what it did, and its screenshot on request', async ({ page, backend }) => {
  await openConversation(page, backend, [
    {
      tool_calls: [
        { id: 'a', name: 'mcp_facebook.draft_post', arguments: { url: 'https://facebook.example/lotus' } },
        { id: 'b', name: 'use_skill', arguments: { name: 'menu-helper' } },
        { id: 'c', name: 'datetime' },
      ],
    },
    {
      role: 'tool',
      tool_call_id: 'a',
      name: 'mcp_facebook.draft_post',
      content: 'Drafted',
      ui_artifacts: [{ kind: 'debug_screenshot', view_url: '/v1/ui-artifacts/draft-post.png' }],
    },
    { role: 'tool', tool_call_id: 'b', name: 'use_skill', content: 'ok' },
    { role: 'tool', tool_call_id: 'c', name: 'datetime', content: 'no clock', is_error: true },
    { content: 'There it is.' },
  ])
  const messages = timeline(page)
  await expect(messages.getByRole('button', { name: 'Skill: menu-helper' })).toContainText('Activated')
  await messages.getByRole('button', { name: 'Date & time' }).click()
  await expect(messages.getByText('no clock')).toBeVisible()

  await messages.getByRole('button', { name: 'Draft Post facebook.example/lotus' }).click()
  await expect(messages.getByText('mcp_facebook.draft_post')).toBeVisible()
  backend.faults.fail('GET /v1/ui-artifacts/:name', {}, { times: 1 })
  await messages.getByRole('button', { name: 'View debug screenshot' }).click()
  await expect(messages.getByText('Could not load the debug screenshot.')).toBeVisible()
  await messages.getByRole('button', { name: 'View debug screenshot' }).click()
  const picture = messages.getByRole('img', { name: 'Facebook tool debug screenshot' })
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  for (const _ of ['closed', 'opened']) await messages.getByRole('button', { name: 'Draft Post' }).click()
  await expect(picture).toBeVisible()
  await messages.getByRole('button', { name: 'Hide debug screenshot' }).click()
  await expect(picture).toBeHidden()
})

test("shows pictures without text, and a placeholder for one that can't be loaded", async ({ page, backend }) => {
  const expired = sampleMedia('latte.jpg', { file_name: 'expired.jpg' })
  await openConversation(page, backend, [
    { tool_calls: [{ id: 'a', name: 'create_image' }], media_refs: [sampleMedia('tet-menu.jpg')] },
    { role: 'tool', tool_call_id: 'a', content: 'Made' },
    { media_refs: [{ ...expired, view_url: `${expired.view_url?.split('?')[0]}?ft=expired` }] },
  ])
  const messages = timeline(page)
  await expect(messages.getByRole('button', { name: 'Create Image' })).toBeVisible()
  const picture = messages.getByRole('button', { name: 'tet-menu.jpg' })
  await expect
    .poll(() => picture.locator('img').evaluate((img: HTMLImageElement) => img.naturalWidth))
    .toBeGreaterThan(0)
  const broken = messages.getByRole('button', { name: 'expired.jpg' })
  await expect(broken.locator('img')).toHaveCount(0)
  await expectAccessible(page)

  await broken.press('Enter')
  await expect(page.getByRole('dialog').getByText('expired.jpg', { exact: true })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(broken).toBeFocused()
})
