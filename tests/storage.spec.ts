import type { Page } from '@playwright/test'
import { storage } from '../backend/areas/storage'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { recordAnnouncements } from './announcements'
import { expect, settled, test } from './app'

const MOVE = 'PUT /v1/storage/move'

/** Opens a list that is much longer than its box, with a folder at the top. */
async function openLongList(page: Page, backend: LocalBackend) {
  const files = backend.stateOf(storage)
  files.clear()
  files.set('archive/old.txt', Buffer.from('old'))
  for (let number = 10; number < 70; number++) files.set(`note-${number}.txt`, Buffer.from('new'))
  await page.goto('/storage')
  await expect(page.getByRole('button', { name: 'note-10.txt' })).toBeVisible()
  const list = page.locator('main ul').locator('..')
  const { y, height } = (await list.boundingBox()) ?? { y: 0, height: 0 }
  return {
    scrolled: () => list.evaluate(({ scrollTop }) => scrollTop),
    top: y + 10,
    /** Within the lowest visible row. */
    bottom: y + height - 10,
  }
}

test('finds and shows files, and ignores the late response for another one', async ({ page, backend }) => {
  await page.goto('/storage')
  await page.getByRole('button', { name: 'handbook.md' }).click()
  await expect(page.getByRole('heading', { name: 'Service handbook' })).toBeVisible()
  await page.getByRole('button', { name: 'tet-menu.jpg' }).click()
  await expect(page.getByRole('img', { name: 'tet-menu.jpg' })).toBeVisible()
  await expectAccessible(page)

  // The response for the file that was selected first arrives last.
  const release = backend.faults.hold('GET /v1/storage/files/:path', { times: 1 })
  await page.getByRole('button', { name: 'shop.json' }).click()
  await page.getByRole('button', { name: 'prices.csv' }).click()
  await expect(page.getByRole('cell', { name: 'Egg coffee, hot' })).toBeVisible()
  await release()
  await settled(page)
  await expect(page.getByRole('cell', { name: 'Egg coffee, hot' })).toBeVisible()

  const search = page.getByRole('searchbox', { name: 'Search storage by name' })
  await search.fill('december')
  await page.getByRole('button', { name: 'december reports/2026' }).click()
  await expect(page.getByRole('button', { name: 'december', exact: true })).toBeFocused()
  await page.getByRole('button', { name: 'cups of the day #1.log' }).click()
  await expect(page.getByText('cup 08:01')).toBeVisible()

  await search.fill('no such file')
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(search).toHaveValue('')
  await search.fill('another')
  await search.press('Escape')
  await expect(search).toHaveValue('')
  await expect(page.getByRole('button', { name: 'handbook.md' })).toBeVisible()
})

test('moves a file by mouse and by keyboard, deletes a folder, and uploads files independently', async ({
  page,
  backend,
}) => {
  const { expectAnnounced } = await recordAnnouncements(page)
  await page.goto('/storage')
  const files = () => [...backend.stateOf(storage).keys()]
  const entry = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}( [\\d.]+ K?B)?$`) })
  await entry('shop.json').click()
  await expect(page.getByText('Lotus Coffee')).not.toHaveCount(0)
  const box = async (name: string) => (await entry(name).boundingBox()) ?? { x: 0, y: 0 }
  const from = await box('shop.json')
  const to = await box('media')
  await page.mouse.move(from.x + 40, from.y + 10)
  await page.mouse.down()
  await page.mouse.move(to.x + 40, to.y + 12, { steps: 6 })
  await page.mouse.up()
  await expect.poll(files).toContain('media/shop.json')
  await expect(page.getByText('Select a file to view its content')).toBeVisible()
  await expect(entry('shop.json')).toHaveAccessibleDescription('In media')
  await entry('shop.json').press('Control+x')
  await expectAnnounced(/^shop\.json is picked up\. Ctrl\+V/)
  await entry('handbook.md').press('Control+v')
  await expect.poll(files).toContain('shop.json')
  await expectAnnounced('shop.json is now in Root directory')

  await entry('media').hover()
  await entry('media').locator('..').getByRole('button', { name: 'Delete folder' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('File deleted')).toBeVisible()
  expect(files().some((path) => path.startsWith('media/'))).toBe(false)

  await entry('lotus-care').click()
  await entry('SOUL.md').click()
  await page.getByRole('button', { name: 'Upload' }).click()
  const dialog = page.getByRole('dialog', { name: 'Upload to Storage' })
  await expect(dialog).toContainText(/→ agents\/lotus-\w+\//)
  backend.faults.fail('POST /v1/storage/files', { message: 'The disk is full' }, { times: 1 })
  const file = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })
  await dialog.locator('input[type=file]').setInputFiles([file('one.txt'), file('two.txt'), file('run.sh')])
  await dialog.getByRole('button', { name: 'Upload 2 files' }).click()
  await expect(dialog).toContainText('1 of 3 files uploaded')
  await expect(dialog).toContainText('The disk is full')
  await dialog.getByRole('button', { name: 'Done' }).click()
  await expect(entry('two.txt')).toHaveCount(0)
  expect(files().some((path) => path.endsWith('/two.txt'))).toBe(true)

  // The target folder stays the same when the open file is deleted.
  await entry('lotus-care').click()
  await entry('SOUL.md').hover()
  await entry('SOUL.md').locator('..').getByRole('button', { name: 'Delete file' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(entry('SOUL.md')).toBeHidden()
  await page.getByRole('button', { name: 'Upload' }).click()
  await expect(dialog).toContainText(/→ agents\/lotus-\w+\//)
})

test('the list only scrolls when a file is dragged to its edge, and a click may move slightly', async ({
  page,
  backend,
}) => {
  const { scrolled, top, bottom } = await openLongList(page, backend)
  const folder = page.getByRole('button', { name: 'archive' })
  const { x = 0, y = 0, height = 0 } = (await folder.boundingBox()) ?? {}
  const press = async (from: number, ...to: [right: number, y: number][]) => {
    await page.mouse.move(x + 60, from)
    await page.mouse.down()
    for (const [right, y] of to) await page.mouse.move(x + 60 + right, y, { steps: 4 })
  }

  // The mouse slips from one row to the next.
  await press(y + height - 2, [0, y + height + 7])
  await page.mouse.up()
  await expect(folder).toHaveAttribute('aria-expanded', 'false')
  await press(y + height + 7, [0, y + height - 2])
  await page.mouse.up()
  await expect(page.getByText('note-10.txt', { exact: true })).toHaveCount(2)

  await press(bottom, [40, bottom])
  await page.waitForTimeout(500)
  expect(await scrolled()).toBe(0)
  await page.mouse.up()
  await settled(page)
  expect(backend.faults.requests(MOVE)).toHaveLength(0)

  // Nothing is dragged either if the browser's context menu has swallowed the end of the click.
  const file = page.getByRole('button', { name: 'note-12.txt' })
  const at = { clientX: x + 60, clientY: y + 3.5 * height }
  await file.dispatchEvent('pointerdown', { ...at, button: 0, buttons: 1, pointerType: 'mouse' })
  await page.mouse.move(x + 60, y + height / 2, { steps: 4 })
  await folder.locator('..').getByRole('button', { name: 'Delete folder' }).click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  // The closing dialog still receives clicks.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(backend.faults.requests(MOVE)).toHaveLength(0)

  await press(bottom - 200, [0, bottom])
  await expect.poll(scrolled).toBeGreaterThan(600)
  await page.keyboard.press('Escape')
  await page.mouse.up()
  const lowest = await page.evaluate(([x, y]) => document.elementFromPoint(x, y)?.closest('button')?.title, [
    x + 60,
    bottom,
  ] as const)
  await press(bottom, [0, top])
  await expect.poll(scrolled).toBe(0)
  // Just below the edge at which the list would scroll back by itself.
  await page.mouse.move(x + 60, y + height - 2)
  // A folder that scrolls away from the pointer is no longer the drop target.
  const target = page.locator('.outline-2').filter({ has: folder })
  await expect(target).toHaveCount(1)
  await page.mouse.wheel(0, 900)
  await expect(target).toHaveCount(0)
  await page.mouse.wheel(0, -900)
  await expect(target).toHaveCount(1)
  await page.mouse.up()
  await expect(page.getByText(`${lowest} is now in archive`)).toBeVisible()
  expect([...backend.stateOf(storage).keys()]).toContain(`archive/${lowest}`)
})

test('uploads continue after a disconnection, and the interrupted one can be retried', async ({ page, backend }) => {
  await page.goto('/storage')
  await page.getByRole('button', { name: 'handbook.md' }).click()
  await page.getByRole('button', { name: 'Upload' }).click()
  const dialog = page.getByRole('dialog', { name: 'Upload to Storage' })
  const names = ['one.txt', 'two.txt', 'three.txt', 'four.txt']
  const file = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })
  await dialog.locator('input[type=file]').setInputFiles(names.map(file))
  // The connection is lost during the first upload.
  let isBroken = false
  await page.route('**/v1/storage/files', async (route) => {
    if (isBroken || route.request().method() !== 'POST') return route.fallback()
    isBroken = true
    await backend.stop()
    await route.abort()
  })
  await dialog.getByRole('button', { name: 'Upload 4 files' }).click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  await backend.listen()
  await expect(dialog).toContainText('3 of 4 files uploaded', { timeout: 20_000 })
  await expect(dialog.getByRole('listitem').first()).toContainText('one.txt')
  await dialog.getByRole('button', { name: 'Retry 1 file' }).click()
  await expect(dialog).toContainText('4 of 4 files uploaded')
  expect([...backend.stateOf(storage).keys()]).toEqual(expect.arrayContaining(names))
})

test('refetches the open file after a newer version was uploaded, and on "Refresh"', async ({ page, backend }) => {
  backend.stateOf(storage).set('Sổ tay.md', Buffer.from('Open until nine'))
  await page.goto('/storage')
  await page.getByRole('button', { name: 'Sổ tay.md' }).click()
  await page.getByRole('button', { name: 'Upload' }).click()
  const dialog = page.getByRole('dialog', { name: 'Upload to Storage' })
  // macOS writes the same name with decomposed Unicode characters.
  const newer = { name: 'Sổ tay.md'.normalize('NFD'), mimeType: 'text/markdown', buffer: Buffer.from('Open until ten') }
  await dialog.locator('input[type=file]').setInputFiles(newer)
  await dialog.getByRole('button', { name: 'Upload 1 file' }).click()
  await expect(dialog).toContainText('There is a "Sổ tay.md" already')
  backend.stateOf(storage).delete('Sổ tay.md')
  await dialog.getByRole('button', { name: 'Retry 1 file' }).click()
  await dialog.getByRole('button', { name: 'Done' }).click()
  await expect(page.getByText('Open until ten')).toBeVisible()

  backend.faults.respond('GET /v1/storage/files/:path', { path: 'Sổ tay.md', content: 'Open until eleven' })
  await page.getByRole('button', { name: 'Refresh' }).click()
  await expect(page.getByText('Open until eleven')).toBeVisible()
})

test.describe(() => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('a long press picks up a file, and an immediate movement scrolls', async ({ page, backend }) => {
    await page.goto('/storage')
    const entry = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}( |$)`) })
    await expect(entry('prices.csv')).toBeVisible()
    const middle = async (name: string) => {
      const { x = 0, y = 0, height = 0 } = (await entry(name).boundingBox()) ?? {}
      return { x: x + 80, y: y + height / 2 }
    }
    const devtools = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
    const drag = async (from: { x: number; y: number }, to: { x: number; y: number }, pause: number) => {
      await touch('touchStart', from)
      await page.waitForTimeout(pause)
      for (const part of [0.1, 0.4, 0.7, 1])
        await touch('touchMove', { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part })
    }
    const files = () => [...backend.stateOf(storage).keys()]

    await drag(await middle('prices.csv'), await middle('media'), 0)
    await touch('touchEnd')
    await settled(page)
    expect(backend.faults.requests('PUT /v1/storage/move')).toHaveLength(0)

    await drag(await middle('prices.csv'), await middle('media'), 700)
    await touch('touchEnd')
    await expect.poll(files).toContain('media/prices.csv')
    // Dragging hasn't toggled the folder.
    await expect(entry('media')).toHaveAttribute('aria-expanded', 'true')

    // The list scrolls when a file is dragged to its edge.
    const file = await middle('menu.pdf')
    await drag(file, { x: file.x, y: 765 }, 700)
    await expect(entry('shop.json')).toBeInViewport({ ratio: 1 })
    await touch('touchMove', await middle('shop.json'))
    await touch('touchEnd')
    await expect.poll(files).toContain('menu.pdf')

    // A finger on the lowest row drags nothing without a long press, even if it trembles.
    const { scrolled, bottom } = await openLongList(page, backend)
    await drag({ x: 100, y: bottom }, { x: 104, y: bottom - 4 }, 0)
    await page.waitForTimeout(1000)
    expect(await scrolled()).toBe(0)
    const before = files()
    await touch('touchEnd')
    await settled(page)
    expect(files()).toEqual(before)
  })
})

test.describe(() => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('on a phone a search shows its results even while a file is open', async ({ page }) => {
    await page.goto('/storage')
    const search = page.getByRole('searchbox', { name: 'Search storage by name' })
    await page.getByRole('button', { name: /^handbook\.md/ }).click()
    await expect(page.getByRole('heading', { name: 'Service handbook' })).toBeVisible()
    await search.fill('prices')
    await page.getByRole('button', { name: /^prices\.csv/ }).click()
    await expect(page.getByRole('cell', { name: 'Egg coffee, hot' })).toBeVisible()
    await search.fill('shop')
    await expect(page.getByRole('button', { name: /^shop\.json/ })).toBeVisible()
  })

  test('in a narrow window with a mouse, the size of a file is shown beside its delete button', async ({ page }) => {
    await page.goto('/storage')
    const file = page.getByRole('button', { name: /^handbook\.md/ })
    await file.hover()
    const size = file.getByText(/\d B$/)
    await expect(size).toHaveCSS('opacity', '1')
    const { x = 0, width = 0 } = (await size.boundingBox()) ?? {}
    const bin = await file.locator('..').getByRole('button', { name: 'Delete file' }).boundingBox()
    expect(bin?.x).toBeGreaterThanOrEqual(x + width)
  })
})

test('shows an SVG file without giving its scripts access to the page', async ({ page, backend }) => {
  const attack = '<script>parent.attacked = opener.attacked = true</script>'
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30">${attack}<rect width="9" height="9"/></svg>`
  backend.stateOf(storage).set('logo.svg', Buffer.from(svg))
  await page.goto('/storage')
  await page.getByRole('button', { name: 'logo.svg' }).click()
  const picture = page.getByRole('img', { name: 'logo.svg' })
  await expect(picture).toHaveJSProperty('naturalWidth', 40)
  // If the image is opened in its own tab, it has an opaque origin.
  expect(await picture.evaluate((image: HTMLImageElement) => new URL(image.src).origin)).toBe('null')
})

test('opens an empty file whose content the server omits', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/storage/files/:path', { path: 'handbook.md' })
  await page.goto('/storage')
  await page.getByRole('button', { name: 'handbook.md' }).click()
  await expect(page.getByText('0 B', { exact: true })).toBeVisible()
})

test('shows a workspace without files as empty', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/storage/files', { files: null })
  await page.goto('/storage')
  await expect(page.getByText('No files')).toBeVisible()
})
