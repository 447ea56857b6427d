import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { extractClipboardImages } from './clipboard-images'

beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 3, 14, 5, 9) }))
afterEach(() => vi.useRealTimers())

function paste(...files: [name: string, type: string][]): string[] {
  const items = files.map(([name, type]) => ({ kind: 'file', getAsFile: () => new File(['x'], name, { type }) }))
  const clipboard = { items: [{ kind: 'string', getAsFile: () => null }, ...items] }
  return extractClipboardImages(clipboard as unknown as DataTransfer).map(({ name }) => name)
}

it.each<[string, [string, string][], string[]]>([
  ['one screenshot', [['image.png', 'image/png']], ['pasted-image-20250303-140509.png']],
  [
    'two images with a text file between them',
    [
      ['image.png', 'image/png'],
      ['notes.txt', 'text/plain'],
      ['image.png', 'image/png'],
    ],
    ['pasted-image-20250303-140509.png', 'pasted-image-20250303-140509-2.png'],
  ],
  ['an image with its own name', [['C:\\Pictures\\Photo 1.JPG', 'image/jpeg']], ['Photo 1.JPG']],
  ['an upper-case extension', [['clipboard.PNG', 'image/png']], ['pasted-image-20250303-140509.png']],
  ['no name, a known type', [['', 'image/webp']], ['pasted-image-20250303-140509.webp']],
  ['no name, another type', [['', 'image/avif']], ['pasted-image-20250303-140509.png']],
  ['only text', [], []],
])('names pasted images: %s', (_, files, names) => {
  expect(paste(...files)).toEqual(names)
})
