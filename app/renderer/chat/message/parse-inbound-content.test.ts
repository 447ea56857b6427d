import { expect, test } from 'vitest'
import { parseInboundContent } from './parse-inbound-content'

test('splits a message that contains every kind of segment', () => {
  const text = [
    '[Forwarded from Lan at Quận 1 at 2025-03-01 10:00]',
    'Look at this <media:image id="1"> and <media:voice>',
    '[Replying to Minh]',
    'Two lines',
    'of a question',
    '[/Replying]',
    '',
    '',
    '<file name="menu.md" mime="text/markdown"># Menu</file><file name="a.txt" mime="">x</file>',
    'Coordinates: 10.77, 106.70',
    '[Video received: 12 s]',
  ].join('\n')
  expect(parseInboundContent(text)).toEqual([
    { type: 'forward', from: 'Lan', date: 'Quận 1 at 2025-03-01 10:00' },
    { type: 'media', mediaType: 'image' },
    { type: 'media', mediaType: 'voice' },
    { type: 'video-notice', content: '[Video received: 12 s]' },
    { type: 'markdown', content: 'Look at this  and' },
    { type: 'file', name: 'menu.md', mime: 'text/markdown', content: '# Menu' },
    { type: 'file', name: 'a.txt', mime: '', content: 'x' },
    { type: 'reply', sender: 'Minh', body: 'Two lines\nof a question' },
    { type: 'location', lat: '10.77', lng: '106.70' },
  ])
})

test.each([
  ['a forward header further down', 'Hi [Forwarded from Lan at noon]'],
  ['a media tag of another kind', '<media:images>'],
  ['a file without a type', '<file name="a.txt">x</file>'],
  ['nothing special', 'Plain **text**\n\nwith paragraphs'],
])('leaves %s in the text', (_, text) => {
  expect(parseInboundContent(text)).toEqual([{ type: 'markdown', content: text }])
})

test('extracts only the first reply and the first location', () => {
  const reply = '[Replying to A]\nx\n[/Replying]'
  const segments = parseInboundContent(`${reply}\n${reply}\nCoordinates:1,2 Coordinates:3,4`)
  expect(segments.map(({ type }) => type)).toEqual(['markdown', 'reply', 'location'])
  expect(segments[0]).toEqual({ type: 'markdown', content: `${reply}\n Coordinates:3,4` })
})
