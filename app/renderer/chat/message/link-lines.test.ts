import { expect, test } from 'vitest'
import { dropMediaLinkLines, dropRepeatedFileLinkLines } from './link-lines'

test('leaves out lines that only link to a file shown below', () => {
  const content = 'Here:\n ![a](/v1/files/out/t%E1%BA%BFt.png?ft=1) \n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)'
  expect(dropMediaLinkLines(content, ['tết.png'])).toBe('Here:\n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)')
})

test.each([
  ['of the same file', '[b](/b.pdf?ft=1)\n[Again](/b.pdf?ft=2)\nend', '[b](/b.pdf?ft=1)\nend'],
  ['of one name in another folder', 'see [a](/x/a.png) first\n![a](/y/a.png?z)', 'see [a](/x/a.png) first\n'],
  ['of a picture that is a link', '![a](/a.png)\n[![a](/a.png)](/a.png)\nend', '![a](/a.png)\nend'],
])('leaves out a repeated link %s', (_, content, shown) => {
  expect(dropRepeatedFileLinkLines(content)).toBe(shown)
})

test.each([
  ['text of its own', '[b](/b.pdf)\nagain [b](/b.pdf)\n[b](/b.pdf) is new (or not)'],
  ['a further link', '[b](/b.pdf)\n[b](/b.pdf) [c](/c.pdf)'],
  ['another file of the same name', '[Hội An](/hoi-an/report.pdf)\n[Đà Nẵng](/da-nang/report.pdf)'],
  ['a link to a web site', '[b](/b.pdf)\n[b](https://b.example/b.pdf)\n[b](https://b.example/b.pdf)'],
])('keeps a line with %s', (_, content) => {
  expect(dropRepeatedFileLinkLines(content)).toBe(content)
})
