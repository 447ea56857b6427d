import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { chatPath } from '../app/renderer/foundation/routes'
import { chat } from '../backend/areas/chat'
import { CARE_KEY } from '../backend/samples/conversations'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'
import { CARE, messageField, timeline } from './conversation'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const chips = (page: Page) => page.getByRole('button', { name: /^Remove file: / })
const choices = (page: Page) => page.getByRole('listbox', { name: 'Workspace mentions' }).getByRole('option')
const attach = (page: Page, name: string) =>
  page
    .locator('input[type=file]')
    .last()
    .setInputFiles({ name, mimeType: '', buffer: Buffer.from('x') })

const sent = (backend: LocalBackend) => backend.faults.requests('chat.send').map(({ params }) => params)

test.beforeEach(async ({ page, backend }) => {
  backend.stateOf(chat).pace = 0.2
  await page.goto(CARE)
  await expect(messageField(page)).toBeFocused()
})

test('sends a text with its line breaks, and a follow-up while the agent works', async ({ page, backend }) => {
  backend.stateOf(chat).pace = 1
  await page.keyboard.type('   ')
  await page.keyboard.press('Enter')
  await expect(button(page, 'Send message')).toBeDisabled()
  await page.keyboard.press('ControlOrMeta+A')
  await page.keyboard.type('- milk')
  await page.keyboard.press('Shift+Enter')
  await page.keyboard.type('1. **forever**')
  await page.keyboard.press('Enter')
  await expect(messageField(page)).toHaveText('')
  await expect.poll(() => sent(backend)).toEqual([expect.objectContaining({ message: '- milk\n1. **forever**' })])

  for (const name of ['Attach file', 'Record voice message', 'Send follow-up message'])
    await expect(button(page, name)).toBeDisabled()
  await page.keyboard.type('and tea')
  await button(page, 'Send follow-up message').click()
  await expect(messageField(page)).toBeFocused()
  await button(page, 'Stop generation').press('Enter')
  await expect(messageField(page)).toBeFocused()
  await expect.poll(() => sent(backend).map(({ message }) => message)).toEqual([expect.any(String), 'and tea'])
  await expect.poll(() => backend.faults.requests('chat.abort')).toHaveLength(1)
})

test('keeps the unsent text when a new conversation is started', async ({ page, backend }) => {
  await page.keyboard.type('Who works tomorrow?')
  await button(page, 'New Chat').click()
  await expect(messageField(page)).toBeHidden()
  await page
    .getByRole('main')
    .getByRole('button', { name: /Store Operations/ })
    .last()
    .click()
  await expect(messageField(page)).toBeFocused()
  await page.keyboard.press('Enter')
  await expect
    .poll(() => sent(backend))
    .toEqual([expect.objectContaining({ message: 'Who works tomorrow?', agentId: 'store-operations' })])
})

test('supports input methods: no letter is lost, and their Enter sends nothing', async ({ page, backend }) => {
  const devtools = await page.context().newCDPSession(page)
  const compose = async (...stages: string[]) => {
    for (const text of stages)
      await devtools.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  }
  const commit = async (text: string) => {
    // Like a real keyboard: Enter goes to the input method, which then commits the word.
    await devtools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 })
    await devtools.send('Input.insertText', { text })
    await devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', key: 'Enter', windowsVirtualKeyCode: 13 })
  }

  await compose('t', 'ti', 'tie', 'tiê', 'tiên', 'tiêng', 'tiếng')
  await commit('tiếng')
  await page.keyboard.type(' ')
  await compose('V', 'Vi', 'Viê', 'Việ', 'Việt')
  await commit('Việt')
  await page.keyboard.type(' @')
  await expect(choices(page)).not.toHaveCount(0)
  await compose('p', 'pr', 'pri', 'pric')
  await expect(choices(page)).toHaveText([/^prices\.csv/])
  await commit('pric')
  await expect(messageField(page)).toHaveText('tiếng Việt @pric')
  await page.keyboard.press('Enter')
  await expect(messageField(page)).toHaveText('tiếng Việt @prices.csv')

  // Other input methods delete letters and insert them again.
  await page.keyboard.type('dde')
  for (const _ of 'dde') await page.keyboard.press('Backspace')
  await page.keyboard.insertText('để')
  await page.keyboard.type(' ')
  await compose('x', 'xe', 'xem')
  expect(sent(backend)).toEqual([])
  await button(page, 'Send message').click()
  await expect
    .poll(() => sent(backend))
    .toEqual([expect.objectContaining({ message: 'tiếng Việt @prices.csv để xem' })])

  // A rejected message is restored only when the composition has ended.
  backend.faults.fail('chat.send', { message: 'No credit left' }, { times: 1 })
  const release = backend.faults.hold('chat.send')
  await page.keyboard.type('một')
  await page.keyboard.press('Enter')
  await compose('h', 'ha')
  await release()
  await expect(page.getByRole('alert')).toBeVisible()
  await settled(page)
  await expect(messageField(page)).toHaveText('ha')
  await commit('hai')
  await expect(messageField(page)).toHaveText('mộthai')
})

test('"@" suggests workspace files, by keyboard and by mouse', async ({ page, backend }) => {
  await page.keyboard.type('@')
  await expect(choices(page).first()).toHaveAttribute('aria-selected', 'true')
  await expectAccessible(page)
  const [first, second] = await choices(page).locator('span > span:first-child').allTextContents()
  await page.keyboard.press('ArrowUp')
  await expect(choices(page).last()).toHaveAttribute('aria-selected', 'true')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(messageField(page)).toHaveText(`@${second}`)
  await page.keyboard.type('@')
  await choices(page).first().click()
  await page.keyboard.press('Shift+ArrowLeft')
  await page.keyboard.press('Shift+ArrowLeft')
  await page.keyboard.press('ControlOrMeta+C')
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('ControlOrMeta+V')
  expect(sent(backend)).toEqual([])

  await page.keyboard.type('@nobody')
  await expect(page.getByText('No files found.')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByText('No files found.')).toBeHidden()
  await page.keyboard.press('Enter')
  await expect
    .poll(() => sent(backend))
    .toEqual([
      expect.objectContaining({
        message: `@${second} @${first} @${first} @nobody`,
        mentions: [second, first].map((label) =>
          expect.objectContaining({ label, kind: 'folder', source: 'workspace' }),
        ),
      }),
    ])
  expect(backend.faults.requests('agents.workspace.list')[0]?.params).toEqual({
    agentId: 'lotus-care',
    chatId: CARE_KEY,
  })
})

test("a slow or failed list of files doesn't block writing", async ({ page, backend }) => {
  backend.faults.delay('agents.workspace.list', 600)
  await page.keyboard.type('@prices')
  await page.keyboard.press('Enter')
  await expect(choices(page)).toHaveText([/^prices\.csv/])
  backend.faults.fail('agents.workspace.list')
  await page.keyboard.press('Enter')
  await page.keyboard.type('@plan')
  await expect(page.getByText('No files found.')).toBeVisible()
  await page.keyboard.press('Enter')
  await expect.poll(() => sent(backend)).toEqual([expect.objectContaining({ message: '@prices.csv @plan' })])
})

test('pasted text keeps its line breaks, and pasted pictures are attached', async ({ page, backend }) => {
  const paste = (data: Record<string, string>, pictures = 0) =>
    messageField(page).evaluate(
      (element, [data, pictures]) => {
        const clipboardData = new DataTransfer()
        for (const [type, text] of Object.entries(data)) clipboardData.setData(type, text)
        for (let count = 0; count < pictures; count++)
          clipboardData.items.add(new File(['x'], 'image.png', { type: 'image/png' }))
        element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
      },
      [data, pictures] as const,
    )
  await paste({
    'text/plain': 'Shop\tMilk\r\n  D1\t4\r\n\r\nend',
    'text/html': '<table><tr><td>Shop</td></tr></table>',
  })
  await paste({ 'text/plain': ' see both ' }, 2)
  await expect(chips(page)).toHaveCount(2)
  await expect(chips(page).last()).toHaveAccessibleName(/^Remove file: pasted-image-\d{8}-\d{6}-2\.png$/)
  await chips(page).last().click()
  await expect(messageField(page)).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(chips(page)).toHaveCount(0)
  await expect
    .poll(() => sent(backend))
    .toEqual([expect.objectContaining({ message: 'Shop\tMilk\n  D1\t4\n\nendsee both', media: [expect.anything()] })])
})

test('restores a message when the upload of its files is rejected', async ({ page, backend }) => {
  await attach(page, 'note.txt')
  await attach(page, 'note.txt')
  await expect(chips(page)).toHaveCount(2)
  backend.faults.fail('POST /v1/media/upload', { message: 'The file is larger than 50 MB', status: 413 }, { times: 1 })
  await page.keyboard.type('see note')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText(
    'Your message was not sent, because "note.txt" could not be uploaded: The file is larger than 50 MB',
  )
  await expect(messageField(page)).toHaveText('see note')
  await expect(chips(page)).toHaveCount(2)
  expect(sent(backend)).toEqual([])
  await page.keyboard.press('Enter')
  await expect
    .poll(() => sent(backend))
    .toEqual([expect.objectContaining({ message: 'see note', media: [expect.anything(), expect.anything()] })])
  await expect(page.getByText('see note', { exact: true })).toHaveCount(1)
  await expect(chips(page)).toHaveCount(0)
})

test('restores a message in its own conversation when it fails after the user has opened another', async ({
  page,
  backend,
}) => {
  backend.faults.fail('POST /v1/media/upload', { message: 'The disk is full', status: 507 }, { times: 1 })
  const release = backend.faults.hold('POST /v1/media/upload')
  await attach(page, 'note.txt')
  await page.keyboard.type('for customer care')
  await page.keyboard.press('Enter')
  // On a slow device the upload fails before the other conversation is rendered.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 10 })
  await page.getByRole('button', { name: /^Recipe/ }).click()
  await messageField(page).fill('for the barista')
  await release()
  await expect(page.getByText('"note.txt" could not be uploaded: The disk is full')).toBeVisible()
  await expect(page.getByRole('heading', { level: 1, name: 'Barista Guide' })).toBeVisible()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await expect(chips(page)).toHaveCount(0)
  await expect(messageField(page)).toHaveText('for the barista')

  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(messageField(page)).toHaveCount(0)
  await page.goBack()
  await expect(messageField(page)).toHaveText('for the barista')
  await messageField(page).press('Enter')
  await page.goBack()
  await expect(messageField(page)).toHaveText('for customer care')
  await expect(chips(page)).toHaveCount(1)
  await expect(page.getByRole('alert')).toContainText('The disk is full')
})

test('restores messages lost in a disconnection, before the text written since then', async ({ page, backend }) => {
  backend.faults.respond('chat.send', () => new Promise(() => {}), { times: 2 })
  await attach(page, 'note.txt')
  for (const text of ['one', 'two']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await expect.poll(() => sent(backend)).toHaveLength(2)
  await page.keyboard.type('three')
  await backend.stop()
  await backend.listen()
  await expect(page.getByRole('alert')).toContainText('The connection was lost before your message arrived.')
  await expect(chips(page)).toHaveCount(1)
  await page.keyboard.type(' and four')
  await page.keyboard.press('Enter')
  await expect
    .poll(() => sent(backend).at(-1))
    .toMatchObject({ message: 'one\ntwo\nthree and four', media: [expect.anything()] })
  await expect(page.getByText('two', { exact: true })).toHaveCount(0)
})

test('files can be dropped anywhere on the conversation', async ({ page, backend }, { outputDir }) => {
  const path = join(outputDir, 'menu.txt')
  await mkdir(outputDir, { recursive: true })
  await writeFile(path, 'x')
  const devtools = await page.context().newCDPSession(page)
  const drag = (type: 'dragEnter' | 'dragOver' | 'drop', x: number, y: number) =>
    devtools.send('Input.dispatchDragEvent', { type, x, y, data: { items: [], files: [path], dragOperationsMask: 1 } })
  const hint = page.getByText('Drop files here')

  // The element under the pointer is removed when the messages arrive.
  const release = backend.faults.hold('chat.history')
  await page.reload()
  await expect(messageField(page)).toBeFocused()
  await drag('dragEnter', 900, 300)
  await expect(hint).toBeVisible()
  await release()
  await expect(timeline(page).getByText('Yes, both.')).toHaveCount(1)
  await drag('dragOver', 900, 300)
  await drag('dragOver', 900, 820)
  await expect(hint).toBeVisible()
  await drag('dragOver', 100, 300)
  await expect(hint).toBeHidden()
  await drag('dragOver', 900, 820)
  await expect(hint).toBeVisible()
  await drag('dragOver', 900, 820)
  await drag('drop', 900, 820)
  await expect(hint).toBeHidden()
  await expect(chips(page)).toHaveAccessibleName('Remove file: menu.txt')
  await expect(messageField(page)).toBeFocused()
  await expect(messageField(page)).toHaveText('')

  await page.goto(chatPath('agent:lotus-care:ws-user-admin-q7n5'))
  await expect(page.getByText(/^Read-only/)).toBeVisible()
  await drag('dragEnter', 900, 300)
  await drag('dragOver', 900, 300)
  await drag('drop', 900, 300)
  await expect(hint).toBeHidden()
  await page.getByRole('button', { name: /^Running the twelve shops/ }).click()
  await expect(messageField(page)).toBeVisible()
  await expect(chips(page)).toHaveCount(0)
})

test.describe('the microphone', () => {
  test.use({ permissions: ['microphone'] })

  test('records a voice message that is sent like a file', async ({ page, backend }) => {
    await page.keyboard.type('Listen')
    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toHaveText('0:01')
    await expectAccessible(page)
    await button(page, 'Cancel recording').click()
    await expect(messageField(page)).toHaveText('Listen')
    await expect(chips(page)).toHaveCount(0)

    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toHaveText('0:01')
    await button(page, 'Stop recording').click()
    await expect(chips(page)).toHaveAccessibleName(/^Remove file: voice-\d{13}\.webm$/)
    await expect(messageField(page)).toBeFocused()
    await page.keyboard.press('Enter')
    await expect
      .poll(() => sent(backend))
      .toEqual([
        expect.objectContaining({
          message: 'Listen',
          media: [expect.objectContaining({ filename: expect.any(String) })],
        }),
      ])
  })

  test('records in a format that the browser supports, and shows an error if there is none', async ({ page }) => {
    const supportOnly = (form: string) =>
      page.evaluate((known) => {
        MediaRecorder.isTypeSupported = (type) => type === known
      }, form)
    await supportOnly('audio/mp4')
    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toHaveText('0:01')
    await button(page, 'Stop recording').click()
    await expect(chips(page)).toHaveAccessibleName(/^Remove file: voice-\d{13}\.m4a$/)

    await supportOnly('')
    await button(page, 'Record voice message').click()
    await expect(page.getByText('This browser cannot record voice messages')).toBeVisible()
    await expect(button(page, 'Record voice message')).toBeEnabled()
  })

  test('keeps the recording when the microphone is unplugged', async ({ page }) => {
    await page.evaluate(() => {
      const { mediaDevices } = navigator
      const open = mediaDevices.getUserMedia.bind(mediaDevices)
      mediaDevices.getUserMedia = async (constraints) => {
        const stream = await open(constraints)
        setTimeout(() => stream.getTracks().map((track) => track.stop()), 1000)
        return stream
      }
    })
    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toBeVisible()
    await expect(chips(page)).toHaveCount(1)
    await expect(messageField(page)).toBeFocused()
  })

  test("a short disconnection doesn't interrupt a recording, even if the server has a new version", async ({
    page,
    backend,
  }) => {
    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toHaveText('0:01')
    const connects = () => backend.faults.requests('connect').length
    const before = connects()
    backend.version = '99.0.0'
    backend.dropSockets()
    await expect.poll(connects).toBe(before + 1)
    await expect(page.getByRole('timer')).toHaveText(/0:0[3-9]/)
    await button(page, 'Stop recording').click()
    await expect(chips(page)).toHaveCount(1)
  })

  test('a long disconnection keeps the text, the files and the recording', async ({ page, backend }) => {
    await page.keyboard.type('half a @sentence')
    await attach(page, 'a.txt')
    await button(page, 'Record voice message').click()
    await expect(page.getByRole('timer')).toHaveText('0:01')
    await backend.stop()
    await expect(page.getByRole('timer')).toBeHidden()
    await backend.listen()
    await expect(messageField(page)).toHaveText('half a @sentence')
    await expect(chips(page)).toHaveCount(2)
    await messageField(page).press('ControlOrMeta+Z')
    await expect(messageField(page)).not.toHaveText('half a @sentence')
  })
})
