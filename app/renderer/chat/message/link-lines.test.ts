import { expect, test } from 'vitest'
import { dropMediaLinkLines, dropRepeatedFileLinkLines } from './link-lines'

test('removes lines that only link to one of the given files', () => {
  const content = 'Here:\n ![a](/v1/files/out/t%E1%BA%BFt.png?ft=1) \n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)'
  expect(dropMediaLinkLines(content, ['tết.png'])).toBe('Here:\n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)')
})

test.each([
  ['to the same file', '[b](/b.pdf?ft=1)\n[Again](/b.pdf?ft=2)\nend', '[b](/b.pdf?ft=1)\nend'],
  [
    'to a file with the same name in another folder',
    'see [a](/x/a.png) first\n![a](/y/a.png?z)',
    'see [a](/x/a.png) first\n',
  ],
  ['around an image', '![a](/a.png)\n[![a](/a.png)](/a.png)\nend', '![a](/a.png)\nend'],
])('removes a repeated link %s', (_, content, shown) => {
  expect(dropRepeatedFileLinkLines(content)).toBe(shown)
})

test.each([
  ['other text', '[b](/b.pdf)\nagain [b](/b.pdf)\n[b](/b.pdf) is new (or not)'],
  ['another link', '[b](/b.pdf)\n[b](/b.pdf) [c](/c.pdf)'],
  ['another file of the same name', '[Hội An](/hoi-an/report.pdf)\n[Đà Nẵng](/da-nang/report.pdf)'],
  ['a link to a web site', '[b](/b.pdf)\n[b](https://b.example/b.pdf)\n[b](https://b.example/b.pdf)'],
])('keeps a line with %s', (_, content) => {
  expect(dropRepeatedFileLinkLines(content)).toBe(content)
})
