import { expect, test } from 'vitest'
import english from '@/texts/customer-inbox.en'
import {
  buildMessagePreview,
  classifyMediaPlaceholder,
  formatMediaPlaceholder,
  splitGroupContext,
} from './message-texts'

function t(key: string, values: Record<string, unknown> = {}): string {
  const text = key.split('.').reduce<unknown>((group, name) => (group as Record<string, unknown>)[name], english)
  return String(text).replace(/{{(\w+)}}/g, (_, name) => String(values[name]))
}

const GROUP = `ignored
[Chat messages since your last reply -  for context]
An: hello
Bình: hi

[Your current message]
[From: Lan] hi shop`

test('separates the previous messages of a group from the current one', () => {
  expect(splitGroupContext(GROUP)).toEqual({
    cleanContent: 'hi shop',
    contextContent: 'An: hello\nBình: hi',
    senderPrefix: 'Lan',
  })
  expect(buildMessagePreview(GROUP, t)).toBe('hi shop')
  expect(buildMessagePreview(GROUP.replaceAll('\n', '\r\n'), t)).toBe('hi shop')
})

test.each([
  ['[From: Lan] <media:image>', '[Lan]', '[Image]'],
  ['look <media:voice id="1">words</media:voice> here', 'look  here', 'look [Audio] here'],
  ['<media:document name="a/b"/>', '', '[Attachment]'],
  ['<MEDIA:Video src="x"> and </media:thing>', 'and', '[Video] and [File]'],
  ['<media:image/> text </media:image>', 'text', '[Image] text [File]'],
  ['<media:filename>', '<media:filename>', '<media:filename>'],
  ['', '', ''],
])('shows "%s" as "%s", and as "%s" in the list', (text, content, preview) => {
  expect(splitGroupContext(text).cleanContent).toBe(content)
  expect(buildMessagePreview(text, t)).toBe(preview)
})

test.each([
  ['[user sent a non-text message]', 'Unsupported media content', '[Unsupported media]'],
  ['[media unavailable on Zalo Personal]', 'Media unavailable on Zalo Personal', 'Media unavailable on Zalo Personal'],
  [' [User sent an image: a.jpg ] ', 'Image unavailable: a.jpg', 'Image unavailable: a.jpg'],
  ['[User sent an image:]', 'Image unavailable', 'Image unavailable'],
  [
    '[User sent a file: bao-gia[1].pdf]',
    'Attachment unavailable: bao-gia[1].pdf',
    'Attachment unavailable: bao-gia[1].pdf',
  ],
  ['[User sent a file]', 'Attachment unavailable', 'Attachment unavailable'],
])('shows the placeholder "%s" as "%s"', (line, text, preview) => {
  const placeholder = classifyMediaPlaceholder(line)
  expect(placeholder && formatMediaPlaceholder(placeholder, t)).toBe(text)
  expect(buildMessagePreview(line, t)).toBe(preview)
  for (const words of ['thanks', '[hello]']) expect(classifyMediaPlaceholder(`${line} ${words}`)).toBeUndefined()
})
