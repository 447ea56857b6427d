import { expect, test } from 'vitest'
import { buildFileTree } from '@/foundation/files/file-tree'
import { readCsv } from './preview/csv'
import { canDrop, type OpenFolders, rowsOf, withFolder } from './tree/tree-rows'
import { getUploadError } from './upload-check'

test('parses CSV with quoted cells and empty lines', () => {
  expect(readCsv('sku,name\n\n1,"Egg coffee, hot",45\r\n2')).toEqual({
    header: ['sku', 'name'],
    rows: [['1', 'Egg coffee, hot', '45'], ['2']],
  })
  expect(readCsv('\n')).toBeUndefined()
})

test('closing a folder also closes its subfolders', () => {
  const folder = (path: string) => ({ path, name: path, isDir: true, size: 0 })
  const tree = buildFileTree([folder('a'), folder('a/b'), { ...folder('a/b/c'), hasChildren: true }])
  const shown = (open: OpenFolders) => rowsOf(tree, open).map(({ key }) => key)
  expect(shown(new Map())).toEqual(['a', 'a/b'])
  const open = withFolder(withFolder(new Map(), 'a/b', true), 'a/b/c', true)
  expect(shown(open)).toEqual(['a', 'a/b', 'a/b/c', 'a/b/c/'])
  expect(shown(withFolder(withFolder(open, 'a', false), 'a', true))).toEqual(['a', 'a/b'])
})

test('rejects dropping an entry on itself or into one of its subfolders', () => {
  expect(['a', 'a/b', 'ab', 'c'].map((folder) => canDrop('a', folder))).toEqual([false, false, true, true])
})

test.each([
  ['setup.EXE', 1, { key: 'upload.blockedType', ext: '.exe' }],
  ['sh', 1, { key: 'upload.blockedType', ext: '.sh' }],
  ['film.mp4', 52_428_800, undefined],
  ['film.mp4', 52_428_801, { key: 'upload.tooLarge' }],
])('checks the upload of %s with %d bytes', (name, size, error) => {
  expect(getUploadError({ name, size } as File)).toEqual(error)
})
