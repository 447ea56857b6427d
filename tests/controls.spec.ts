import { test as base, expect, type Locator, type Page } from '@playwright/test'
import { serveKit } from '../scripts/kit'
import { expectAccessible } from './accessibility'

const test = base.extend<object, { gallery: string }>({
  gallery: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads the needed fixtures from this pattern
    async ({}, use) => {
      const kit = await serveKit()
      await use(kit.url)
      await kit.close()
    },
    { scope: 'worker' },
  ],
  page: async ({ page, gallery }, use) => {
    await page.goto(gallery)
    await use(page)
  },
})

// Runs all tests in one worker, so that they share one build.
test.describe.configure({ mode: 'default' })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page, name: string) => page.getByRole('combobox', { name, exact: true })

test('all controls pass the accessibility scan, also with an open dialog, list or menu', async ({ page }) => {
  await expectAccessible(page)
  await button(page, 'Form dialog').click()
  await field(page, 'Agent model').click()
  await expect(page.getByRole('listbox')).toBeVisible()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await button(page, 'More actions').click()
  await expect(page.getByRole('menu')).toBeVisible()
  await expectAccessible(page)
})

test('a combobox accepts an option or typed text', async ({ page }) => {
  const model = field(page, 'Model')
  await expect(model).toHaveValue('Lotus Large')
  await model.focus()
  await expect(page.getByRole('option', { name: 'Lotus Large (200k tokens)' })).toHaveAttribute('aria-selected', 'true')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(model).toHaveValue('Lotus Small')
  await expect(page.getByRole('listbox')).toBeHidden()

  // Tab skips the open list, although the list can scroll.
  await page.keyboard.press('ArrowDown')
  await expect(page.getByRole('listbox')).toBeVisible()
  await page.keyboard.press('Tab')
  await expect(field(page, 'Only known models')).toBeFocused()

  await model.fill('RIVER')
  await expect(page.getByRole('option')).toHaveText(['River 3', 'Use custom: RIVER'])
  await model.fill(' river-9 ')
  await page.getByRole('option', { name: 'Use custom: river-9' }).click()
  await expect(model).toHaveValue('river-9')

  // Typed text is the value even if no option is selected. If it is the value of an option, the field shows its name.
  await model.fill('lotus-large')
  await page.keyboard.press('Tab')
  await expect(model).toHaveValue('Lotus Large')
})

test('a combobox without free text restores the selected option', async ({ page }) => {
  const model = field(page, 'Only known models')
  await model.fill('nothing like it')
  await expect(page.getByRole('listbox')).toHaveText('No such model')
  await expectAccessible(page)
  await page.keyboard.press('Tab')
  await expect(model).toHaveValue('River 3')
  await model.fill('small')
  await page.keyboard.press('Enter')
  await expect(model).toHaveValue('Lotus Small')
})

test("a combobox doesn't open when the browser window regains the focus", async ({ page }) => {
  const model = field(page, 'Only known models')
  // Browsers dispatch these events when their window loses or regains the focus. The field stays the active element.
  const dispatchFocusEvent = (kind: 'focusout' | 'focusin') =>
    model.evaluate((element, type) => element.dispatchEvent(new FocusEvent(type, { bubbles: true })), kind)
  await model.fill('lotus')
  await page.keyboard.press('ArrowDown')
  await dispatchFocusEvent('focusout')
  await dispatchFocusEvent('focusin')
  // The open list and the typed text stay as they were.
  await expect(page.getByRole('listbox')).toBeVisible()
  await expect(model).toHaveValue('lotus')

  await page.keyboard.press('Escape')
  await dispatchFocusEvent('focusout')
  await dispatchFocusEvent('focusin')
  await expect(page.getByRole('listbox')).toBeHidden()
  await page.keyboard.press('ArrowDown')
  await expect(page.getByRole('listbox')).toBeVisible()
})

test('finds a person by name, and still shows the name after the selection', async ({ page }) => {
  const person = field(page, 'Person')
  await person.fill('lan')
  await expect(page.getByRole('option')).toHaveText(['Lan Nguyễn (4711) [zalo]', 'Use custom: lan'])
  await page.getByRole('option', { name: 'Lan' }).first().click()
  await expect(person).toHaveValue('Lan Nguyễn (4711) [zalo]')
  // By now the search for the bare id has returned no results.
  await page.waitForTimeout(400)
  await expect(person).toHaveValue('Lan Nguyễn (4711) [zalo]')

  // An id that no search finds is accepted as well.
  await person.fill('zalo:99')
  await expect(page.getByRole('option')).toHaveText(['Use custom: zalo:99'])
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('listbox')).toBeHidden()
  await expect(person).toHaveValue('zalo:99')
})

test('a dialog traps and restores the focus, and Escape closes one layer at a time', async ({ page }) => {
  await button(page, 'Form dialog').click()
  const dialog = page.getByRole('dialog', { name: 'Create agent' })
  await expect(dialog.getByLabel('Agent name')).toBeFocused()
  // The second half of a double click on the button lands outside the dialog, and must not close it.
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await page.keyboard.press('Shift+Tab')
  await page.keyboard.press('Shift+Tab')
  await expect(dialog.locator(':focus')).toHaveCount(1)

  await field(page, 'Agent model').click()
  await page.getByRole('option', { name: 'River 3' }).click()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('listbox')).toBeHidden()
  await field(page, 'Agent language').click()
  await page.getByRole('option', { name: 'Tiếng Việt' }).click()
  await expect(field(page, 'Agent language')).toHaveText('Tiếng Việt')

  await button(page, 'Create').click()
  await button(page, 'Create anyway').click()
  await expect(button(page, 'Create')).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
  await expect(button(page, 'Form dialog')).toBeFocused()
})

test('removing a row moves the focus to the next one, then to the heading of the list', async ({ page }) => {
  const drink = (name: string) => page.getByRole('link', { name, exact: true })
  for (const width of [1360, 390]) {
    await page.setViewportSize({ width, height: 844 })
    // On a phone the row has a single menu, which is removed with it.
    const press = async (row: string, action: string) => {
      if (width < 640) {
        await page.getByRole('listitem').filter({ hasText: row }).getByRole('button').click()
        await page.getByRole('menuitem', { name: action }).click()
      } else await button(page, action).click()
    }
    await press('Espresso', 'Delete Espresso')
    await page.keyboard.press('Escape')
    await expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toBeHidden()
    await expect(page.getByRole('listitem').filter({ hasText: 'Espresso' }).locator(':focus')).toHaveRole('button')
    await press('Espresso', 'Delete Espresso')
    await button(page, 'Delete drink').click()
    await expect(drink('Cà phê sữa')).toBeFocused()
    await press('Trà sen', 'Hide Trà sen')
    await expect(drink('Bạc xỉu')).toBeFocused()
    await press('Bạc xỉu', 'Delete Bạc xỉu')
    await button(page, 'Delete drink').click()
    await expect(page.getByRole('heading', { name: 'Menu of the day' })).toBeFocused()
    await press('Cà phê sữa', 'Hide Cà phê sữa')
    await expect(page.getByRole('heading', { name: 'Menu of the day' })).toBeFocused()
    await page.reload()
  }
})

test('a dialog that was hidden by a disconnection reappears with its input', async ({ page }) => {
  await button(page, 'Form dialog').click()
  await page.getByLabel('Agent name').fill('Lan')
  await button(page, 'Lose connection').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, 'Other theme').click()
  await expect(page.getByLabel('Agent name')).toHaveValue('Lan')
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()
})

test("a toast doesn't cover the heading or the buttons of an open dialog", async ({ page }) => {
  for (const width of [1360, 390]) {
    await page.setViewportSize({ width, height: 700 })
    await button(page, 'Form dialog').click()
    await button(page, 'Toast').click()
    const toast = await page.locator('[data-variant=default]').last().boundingBox()
    for (const element of [page.getByRole('heading', { name: 'Create agent' }), button(page, 'Create')]) {
      const other = await element.boundingBox()
      if (!toast || !other) throw new Error('it is not on screen')
      const isApart = toast.y >= other.y + other.height || toast.y + toast.height <= other.y
      expect(isApart || toast.x + toast.width <= other.x, `at ${width} px`).toBe(true)
    }
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
})

test('a toast stays while it has the focus or the pointer moves over it', async ({ page }) => {
  await page.clock.install()
  const toast = page.locator('[data-variant=success]')
  const close = toast.getByRole('button', { name: 'Close' })
  const stays = async (situation: string) => {
    await page.clock.runFor(20_000)
    await expect(toast, situation).toBeVisible()
  }
  const disappears = async (situation: string) => {
    await page.clock.runFor(3_000)
    await expect(toast, situation).toBeVisible()
    await page.clock.runFor(1_500)
    await expect(toast, situation).toBeHidden()
  }

  await button(page, 'Success toast').click()
  await toast.hover()
  await stays('under the pointer')
  await close.focus()
  await page.mouse.move(0, 0)
  await stays('focused, without the pointer')
  await close.blur()
  await disappears('after both')

  // A pointer that was there before the toast, and doesn't move, doesn't keep it open.
  await button(page, 'Success toast').click()
  const box = await toast.boundingBox()
  if (!box) throw new Error('no toast')
  await disappears('untouched')
  await page.mouse.move(box.x + 20, box.y + 10)
  await button(page, 'Success toast').press('Enter')
  await disappears('under a resting pointer')
})

test('clicking a label toggles its control, and its hint opens on keyboard focus', async ({ page }) => {
  await page.getByText('Enabled', { exact: true }).click()
  await expect(page.getByRole('switch', { name: 'Enabled' })).not.toBeChecked()
  await page.getByText('Ticked', { exact: true }).click()
  await expect(page.getByRole('checkbox', { name: 'Ticked' })).not.toBeChecked()
  await page.getByText('workspace', { exact: true }).click()
  await expect(page.getByRole('radio', { name: 'workspace' })).toBeChecked()
  await page.getByLabel('Wrong').focus()
  await page.keyboard.press('Tab')
  await expect(page.getByText(/^Model ID to use/)).toBeVisible()
})

test('a long dialog scrolls between its heading and its buttons', async ({ page }) => {
  await button(page, 'Long dialog').click()
  await page.getByText(/^30\./).scrollIntoViewIfNeeded()
  await expect(page.getByRole('heading', { name: 'Long text' })).toBeInViewport({ ratio: 1 })
  await expect(button(page, 'Understood')).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 390, height: 700 })
  await expect.poll(() => page.getByRole('dialog').boundingBox()).toEqual({ x: 0, y: 0, width: 390, height: 700 })
})

test('confirming a deletion requires the name, regardless of case and Unicode normalization', async ({ page }) => {
  await button(page, 'Confirm delete').click()
  const name = page.getByPlaceholder('Trợ lý Lotus')
  await name.fill('Trợ lý')
  await expect(button(page, 'Delete').last()).toBeDisabled()
  await name.press('Enter')
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')

  await button(page, 'Confirm delete').click()
  await expect(name).toHaveValue('')
  await name.fill(' trợ lý LOTUS '.normalize('NFD'))
  await name.press('Enter')
  await expect(page.getByText('deleted 1')).toBeVisible()
})

test('a search field reports only typed text, once typing pauses', async ({ page }) => {
  const search = page.getByRole('searchbox')
  const reports = page.getByLabel('Reports')
  // A report without typing would reset a list to its first page.
  await page.waitForTimeout(400)
  await expect(reports).toHaveText('[]')
  await search.pressSequentially('bàn ', { delay: 20 })
  await expect(reports).toHaveText('["bàn "]')
  // The screen has set the trimmed text as the value. The next letters must still follow the space.
  await search.pressSequentially('hàng')
  await expect(reports).toHaveText('["bàn ","bàn hàng"]')
  await button(page, 'Set search').click()
  await expect(search).toHaveValue('from outside')
  // A disconnection hides the screen for a while, which must not start another search.
  await button(page, 'Hide or show search').click()
  await expect(search).toBeHidden()
  await button(page, 'Hide or show search').click()
  await expect(search).toHaveValue('from outside')
  await page.waitForTimeout(400)
  await expect(reports).toHaveText('["bàn ","bàn hàng"]')
})

test('a failed load offers a retry, and a failed refresh keeps the loaded data', async ({ page }) => {
  const error = page.getByRole('alert').filter({ hasText: "This couldn't be loaded" })
  await expect(error).toContainText('The list is being rebuilt')
  await error.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('Lan, Minh')).toBeVisible()
  await expect(error).toBeHidden()
  await button(page, 'Refresh staff').click()
  await expect(error).toBeVisible()
  await expect(page.getByText('Lan, Minh')).toBeVisible()
})

test('pagination stops at the first and the last page', async ({ page }) => {
  await button(page, 'Previous page').click()
  await expect(page.getByText('Page 1 of 5')).toBeVisible()
  await expect(button(page, 'Previous page')).toBeDisabled()
  await expect(button(page, 'Previous page')).toBeFocused()
  await button(page, 'Previous page').press('Enter')
  await expect(page.getByText('Page 1 of 5')).toBeVisible()
  await field(page, 'Rows').click()
  await page.getByRole('option', { name: '100', exact: true }).click()
  await expect(page.getByText('Page 1 of 1')).toBeVisible()
  await expect(button(page, 'Next page')).toBeDisabled()
})

test('arrow keys select a tab, and only its content is rendered', async ({ page }) => {
  await page.getByRole('tab', { name: 'Agents' }).click()
  const shown = await page.evaluateHandle(() => {
    const counts = new Set<number>()
    const count = () =>
      counts.add([...document.querySelectorAll('[role=tabpanel]')].filter((one) => one.checkVisibility()).length)
    new MutationObserver(count).observe(document.body, { subtree: true, childList: true, attributes: true })
    return counts
  })
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('tabpanel')).toHaveText('Three channels')
  await expect(page.getByRole('searchbox')).toHaveCount(0)
  // There are never two visible panels, not even for a moment.
  expect(await shown.evaluate((counts) => [...counts])).toEqual([1])
})

test('a control shows that it is busy, and ignores a second click', async ({ page }) => {
  const sent = page.getByLabel('Sent', { exact: true })
  const toggle = page.getByRole('switch', { name: 'Slow switch' })
  await toggle.click()
  // The switch shows the new state immediately.
  await expect(toggle).not.toBeChecked()
  await expect(toggle).toHaveAttribute('aria-busy', 'true')
  await toggle.click({ force: true })
  const approve = button(page, 'Approve slowly')
  await approve.dblclick()
  await expect(approve).toHaveAttribute('aria-busy', 'true')
  await expect(approve).toBeFocused()
  await expect(approve).not.toHaveAttribute('aria-busy')
  await expect(toggle).not.toHaveAttribute('aria-busy')
  await expect(toggle).not.toBeChecked()
  await expect(sent).toHaveText('2')
})

test('copying a text shows and announces a confirmation for a moment', async ({ page }) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const confirmation = page.getByRole('status').filter({ hasText: 'Copied' })
  await button(page, 'Copy code').click()
  await expect(confirmation).toHaveCount(1)
  await button(page, 'Copy address').click()
  await expect(button(page, "It's yours")).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('12 Trần Phú')
  await expect(confirmation).toHaveCount(0)
  await expect(button(page, 'Copy address')).toBeVisible()
})

test('borders of controls have a contrast of 3:1 and placeholders of 4.5:1, in light and dark', async ({ page }) => {
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
    await page.waitForFunction(
      (dark) => document.documentElement.classList.contains('dark') === dark,
      colorScheme === 'dark',
    )
    // The colours follow the theme a frame later.
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done, 50))))
    const found = await page.evaluate(() => {
      const canvas = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })
      const luminance = (color: string) => {
        if (!canvas) throw new Error('no canvas')
        canvas.fillStyle = color
        canvas.fillRect(0, 0, 1, 1)
        const [red = 0, green = 0, blue = 0] = [...canvas.getImageData(0, 0, 1, 1).data].map((part) => {
          const value = part / 255
          return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
        })
        return 0.2126 * red + 0.7152 * green + 0.0722 * blue
      }
      const contrast = (one: string, other: string) => {
        const [dark = 0, light = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b)
        return (light + 0.05) / (dark + 0.05)
      }
      const style = (selector: string, pseudo?: string) => {
        const element = document.querySelector(selector)
        if (!element) throw new Error(`${selector} is missing`)
        return getComputedStyle(element, pseudo)
      }
      const page = style('body').backgroundColor === 'rgba(0, 0, 0, 0)' ? style('html') : style('body')
      const field = style('#name')
      return {
        field: contrast(field.borderTopColor, page.backgroundColor),
        fieldInside: contrast(field.borderTopColor, field.backgroundColor),
        box: contrast(style('[role=radio][aria-checked=false]').borderTopColor, page.backgroundColor),
        switch: contrast(style('[role=switch][aria-checked=false]').backgroundColor, page.backgroundColor),
        placeholder: contrast(style('#name', '::placeholder').color, field.backgroundColor),
        typed: contrast(field.color, field.backgroundColor),
      }
    })
    const { placeholder, typed, ...edges } = found
    for (const [name, ratio] of Object.entries(edges))
      expect(ratio, `${name} in ${colorScheme}`).toBeGreaterThanOrEqual(3)
    expect(placeholder, `placeholder in ${colorScheme}`).toBeGreaterThanOrEqual(4.5)
    expect(typed / placeholder, `typed text beside it in ${colorScheme}`).toBeGreaterThan(2)
  }
})

test('forced colours show what is switched on, selected and focused', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active', reducedMotion: 'reduce' })
  async function expectVisibleChange(
    control: Pick<Locator, 'screenshot'>,
    name: string,
    change: () => Promise<unknown>,
  ) {
    const before = await control.screenshot()
    await change()
    await expect.poll(async () => before.equals(await control.screenshot()), name).toBe(false)
  }
  for (const [role, name, other = name] of [
    ['switch', 'Enabled'],
    ['button', 'Table'],
    ['radio', 'team', 'workspace'],
  ] as const)
    await expectVisibleChange(page.getByRole(role, { name }), name, async () => {
      await page.getByRole(role, { name: other }).click()
      await page.mouse.move(0, 0)
    })

  // Only the selected tab is underlined.
  const tabs = await page
    .getByRole('tab')
    .evaluateAll((all) => all.map((tab) => [tab.ariaSelected, getComputedStyle(tab).borderBottomColor]))
  const lines = new Set(tabs.filter(([, colour]) => colour !== 'rgb(255, 255, 255)').map(([isSelected]) => isSelected))
  expect([...lines]).toEqual(['true'])

  for (const opener of [field(page, 'Language'), field(page, 'Only known models'), button(page, 'More actions')]) {
    await opener.click()
    await page.keyboard.press('ArrowDown')
    const marked = await page.waitForSelector('[data-highlighted]')
    await expectVisibleChange(marked, `the marked line of ${opener}`, () => page.keyboard.press('ArrowDown'))
    await page.keyboard.press('Escape')
  }
})

test('on a phone targets are 44 px high, actions have names, and nothing scrolls sideways', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await page.getByRole('list', { name: 'Rows' }).getByRole('button', { name: 'Actions' }).click()
  await expect(page.getByRole('menuitem')).toHaveText(['Edit row', 'Copy row', /^Remove row/])
  await page.getByRole('menuitem', { name: 'Edit row' }).click()
  await expect(page.getByLabel('Sent', { exact: true })).toHaveText('1')

  const violations = await page.evaluate(() => {
    const tooSmall = [...document.querySelectorAll<HTMLElement>('main :is(button, input:not([type=range]))')].filter(
      (element) => {
        const { width, height } = element.getBoundingClientRect()
        if (!width || element.ariaHidden === 'true' || element.tabIndex < 0) return false
        // The clickable area of a small control is larger than its box.
        const reach = Number.parseFloat(getComputedStyle(element, '::after').inset) || 0
        return height - 2 * Math.min(reach, 0) < 43.5
      },
    )
    const wide = [...document.querySelectorAll('main, main table, main ul')].filter(
      (element) => element.scrollWidth > element.clientWidth + 1,
    )
    return [...tooSmall, ...wide].map((element) => element.outerHTML.slice(0, 160))
  })
  expect(violations).toEqual([])
})
