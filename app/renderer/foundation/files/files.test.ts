import { expect, test } from 'vitest'
import { buildFileTree, type FileEntry, isSameOrAncestorPath, replaceFolderChildren, setNodeLoading } from './file-tree'
import {
  getFileExtension,
  isAudioFile,
  isImageFile,
  isTextPreviewable,
  isVideoFile,
  languageForExtension,
  mediaKindFromMime,
  sizeBadgeVariant,
} from './file-types'
import { toFilesApiUrl, withDownloadParam } from './file-urls'
import { stripFrontMatter } from './front-matter'

/** An entry as the platform sends it: it omits fields that are false or 0. */
const file = (path: string) => ({ name: path.split('/').at(-1) ?? '', path }) as FileEntry
const folder = (path: string, more?: Partial<FileEntry>): FileEntry => ({ ...file(path), isDir: true, ...more })

test('builds a tree from a listing in any order, with entries of unlisted folders at the top level', () => {
  const tree = buildFileTree([
    file('notes/b.md'),
    file('readme.md'),
    folder('notes'),
    folder('notes/old'),
    file('notes/a.md'),
    file('elsewhere/c.md'),
  ])
  expect(tree.map(({ path }) => path)).toEqual(['notes', 'elsewhere/c.md', 'readme.md'])
  expect(tree[0]?.children.map(({ path }) => path)).toEqual(['notes/old', 'notes/a.md', 'notes/b.md'])
})

test('adds the entries of a folder without changing the previous tree', () => {
  const forest = buildFileTree([folder('docs'), folder('docs/menu', { hasChildren: true }), folder('docs-old')])
  const waiting = setNodeLoading(forest, 'docs/menu', true)
  const filled = replaceFolderChildren(waiting, 'docs/menu', [file('docs/menu/tea.md')])
  expect(forest[0]?.children[0]).toMatchObject({ hasChildren: true, children: [] })
  expect(waiting[0]?.children[0]?.loading).toBe(true)
  expect(filled[0]?.children[0]).toMatchObject({ loading: false, hasChildren: false, children: [{ name: 'tea.md' }] })
})

test.each([
  ['docs', 'docs/menu', true],
  ['\\docs\\', '/docs', true],
  ['docs', 'docs-old', false],
  ['', 'docs', false],
  ['docs', undefined, false],
])('isSameOrAncestorPath("%s", "%s") is %s', (ancestor, path, holds) => {
  expect(isSameOrAncestorPath(ancestor, path)).toBe(holds)
})

test('recognizes file types by extension, and chooses a badge by size', () => {
  expect(['a.PNG', 'a', '.env', 'x.tar.gz'].map(getFileExtension)).toEqual(['png', '', 'env', 'gz'])
  expect([isImageFile('a.JPG'), isAudioFile('a.ogg'), isVideoFile('a.mp4')]).toEqual([true, true, true])
  expect([isVideoFile('index.ts'), isTextPreviewable('index.ts'), isTextPreviewable('a.pdf')]).toEqual([
    false,
    true,
    false,
  ])
  expect(['py', 'css'].map(languageForExtension)).toEqual(['python', 'css'])
  expect([102_399, 102_400, 1_048_576, 10_485_760].map(sizeBadgeVariant)).toEqual([
    'outline',
    'info',
    'warning',
    'destructive',
  ])
})

test.each([
  ['image/svg+xml', 'image'],
  ['audio/webm;codecs=opus', 'audio'],
  ['application/json; charset=utf-8', 'code'],
  ['text/x-python', 'code'],
  ['application/vnd.api+json', 'code'],
  ['application/pdf', 'document'],
  ['text/plain', 'document'],
  [undefined, 'document'],
])('%s is shown as %s', (type, kind) => {
  expect(mediaKindFromMime(type)).toBe(kind)
})

test.each([
  ['https://x.example/v1/media/proxy/abc?ft=1', '/v1/media/proxy/abc?ft=1'],
  ['media/proxy/abc', '/v1/media/proxy/abc'],
  ['https://x.example/v1/files/a/b.png', 'https://x.example/v1/files/a/b.png'],
  ['/data/report.pdf', '/v1/files/data/report.pdf'],
  ['C:\\data\\report.pdf', '/v1/files/C:/data/report.pdf'],
  ['./out/report.pdf', '/v1/files/report.pdf'],
  ['out\\report.pdf', '/v1/files/report.pdf'],
])('toFilesApiUrl("%s") is "%s"', (path, url) => {
  expect(toFilesApiUrl(path)).toBe(url)
})

test('a download URL keeps its query string', () => {
  expect(withDownloadParam('/v1/files/a')).toBe('/v1/files/a?download=true')
  expect(withDownloadParam('/v1/files/a?ft=1')).toBe('/v1/files/a?ft=1&download=true')
})

test('removes front matter only if it is closed', () => {
  expect(stripFrontMatter('---\nname: x\n---\n\n# Hi\n---\n')).toBe('# Hi\n---\n')
  expect(stripFrontMatter('---\nname: x')).toBe('---\nname: x')
  expect(stripFrontMatter('# Hi\n---\na\n---')).toBe('# Hi\n---\na\n---')
})
