import { expect, test } from 'vitest'
import { dropMediaLinkLines, dropRepeatedFileLinkLines } from './link-lines'

test('leaves out lines that only link to a file shown below', () => {
  const content = 'Here:\n ![a](/v1/files/out/a.png?ft=1) \n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)'
  expect(dropMediaLinkLines(content, ['a.png'])).toBe('Here:\n[b](/v1/files/b.pdf)\nsee [a](/v1/files/a.png)')
})

test('leaves out lines that repeat a link', () => {
  const content =
    'see [a](/x/a.png) first\n![a](/y/a.png?z)\n[b](/b.pdf)\n[b](/b.pdf)\nagain [b](/b.pdf)\n[c](https://c.d)'
  expect(dropRepeatedFileLinkLines(content)).toBe(
    'see [a](/x/a.png) first\n[b](/b.pdf)\nagain [b](/b.pdf)\n[c](https://c.d)',
  )
})
