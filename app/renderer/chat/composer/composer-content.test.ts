import { expect, it } from 'vitest'
import { composerSnapshot, extractMentions, mentionFileExtension, nextEnabledIndex } from './composer-content'

const mention = (attrs: Record<string, unknown>) => ({ type: 'mention', attrs })
const document = (...content: object[]) => ({ type: 'doc', content: [{ type: 'paragraph', content }] })

it('finds each mentioned file and folder once, in the order of the text', () => {
  const found = extractMentions(
    document(
      mention({ id: ' a.md ', label: 'Plan' }),
      { type: 'text' },
      mention({ id: 'a.md', label: 'Plan again' }),
      mention({ id: '', path: ' ' }),
      mention({ id: 'a.md', source: 'vault', kind: 'folder', path: 'docs/a.md' }),
    ),
  )
  expect(found).toEqual([
    { id: 'a.md', path: 'a.md', label: 'Plan', source: 'workspace', kind: 'file' },
    { id: 'a.md', path: 'docs/a.md', label: 'docs/a.md', source: 'vault', kind: 'folder' },
  ])
})

it.each<[boolean, boolean, string, number, object[], boolean]>([
  [true, false, ' hi ', 0, [], true],
  [true, false, '  ', 0, [], false],
  [true, false, '  ', 1, [], true],
  [true, false, '', 0, [mention({ id: 'a' })], true],
  [true, true, 'hi', 1, [], false],
  [false, false, 'hi', 1, [], false],
])(
  'can send when ready %s, disabled %s, text %j, %i files, %j: %6$s',
  (ready, disabled, text, files, nodes, hasContent) => {
    expect(composerSnapshot(ready, disabled, text, files, document(...nodes))).toMatchObject({
      hasContent,
      plainText: text,
    })
  },
)

it.each<[string, number, 1 | -1, number]>([
  ['oxo', 1, 1, 2],
  ['oxo', 3, 1, 0],
  ['oxx', -1, -1, 0],
  ['xxx', 0, 1, -1],
  ['', 0, 1, -1],
])('moves through %j from %i by %i to %i', (items, start, step, expected) => {
  expect(
    nextEnabledIndex(
      [...items].map((item) => ({ disabled: item === 'x' })),
      start,
      step,
    ),
  ).toBe(expected)
})

it('reads the extension of label, path or id, whichever is first', () => {
  expect(mentionFileExtension({ label: 'Menu.PNG?v=1', path: 'a.txt' })).toBe('png')
  expect(mentionFileExtension({ path: 'folder/readme' })).toBe('')
})
