import { expect, test } from 'vitest'
import type { KnowledgeSource } from './knowledge-source'
import { buildKnowledgeSourceInput, deliveryPolicyOf, targetOf } from './knowledge-source-input'
import { wholePercent } from './percent'
import { highlightTerms } from './screen/highlight-terms'
import {
  collectSelectedWorkspaceFiles,
  KNOWLEDGE_MAX_FILE_BYTES,
  listFolderPickerItems,
  toWorkspacePickerItems,
  type WorkspaceEntry,
} from './workspace-picker-items'

const source = {
  id: 's1',
  title: 'Menu',
  canonical_ref: 'm1',
  current_version_id: 'v2',
  metadata: { deliveryPolicy: 'never' },
} as KnowledgeSource

test('builds the input for new sources and versions, and derives a missing title', () => {
  const note = { mode: 'text' as const, title: ' Tea ', content: ' Peach \n' }
  expect(JSON.parse(JSON.stringify(buildKnowledgeSourceInput({ ...note, action: 'create' })))).toEqual({
    scope: 'shared',
    action: 'create',
    source_kind: 'text',
    source_type: 'note',
    title: 'Tea',
    content: ' Peach \n',
  })
  expect(buildKnowledgeSourceInput({ ...note, action: 'create', target: targetOf(source) })).toMatchObject({
    action: 'update',
    update_source_id: 's1',
    expected_current_version_id: 'v2',
  })
  const titles = [
    buildKnowledgeSourceInput({ mode: 'workspace_file', path: ' shops/hue/team.md ', untitled: 'x' }),
    buildKnowledgeSourceInput({
      mode: 'attachment',
      mediaRefId: 'm1',
      title: ' ',
      fileName: 'menu.pdf',
      untitled: 'x',
    }),
    buildKnowledgeSourceInput({ mode: 'attachment', mediaRefId: 'm1', untitled: 'Untitled source' }),
  ].map(({ title }) => title)
  expect(titles).toEqual(['team.md', 'menu.pdf', 'Untitled source'])
  expect(deliveryPolicyOf(source)).toBe('never')
})

test.each([
  ['My database', 'data database', ['data']],
  ['My database', 'database data', ['database']],
  ['Tea (50%+) \\ cake', '(50%+) \\', ['(50%+)', '\\']],
  ['Cà Phê', 'CÀ PHÊ', ['Cà', 'Phê']],
  ['Cà Phê', 'ca phe', ['Cà', 'Phê']],
  ['Tea', ' ', []],
])('in "%s", highlights the matches for "%s": %o', (text, query, marked) => {
  const pieces = highlightTerms(text, query)
  expect(pieces.map((piece) => piece.text).join('')).toBe(text)
  expect(pieces.filter(({ matches }) => matches).map((piece) => piece.text)).toEqual(marked)
})

test('converts a share to a whole percentage from 0 to 100', () => {
  expect([0.125, 0.876, 1.4, -1].map(wholePercent)).toEqual([13, 88, 100, 0])
})

const file = (path: string, size = 1): WorkspaceEntry => ({
  path,
  name: path.split(/[\\/]/).at(-1) ?? '',
  is_dir: false,
  size,
})
const entries: WorkspaceEntry[] = [
  { path: 'shops', name: 'shops', is_dir: true, size: 0 },
  file('\\shops\\hue\\team.md'),
  file('shops/Menu.PDF', KNOWLEDGE_MAX_FILE_BYTES),
  file('shops/film.pdf', KNOWLEDGE_MAX_FILE_BYTES + 1),
  file('shops/all.zip'),
  file('shopsigns.txt'),
  file('README'),
]

test("disables files that the knowledge base can't process", () => {
  const items = toWorkspacePickerItems(entries, { disableUnsupportedFiles: true })
  expect(Object.fromEntries(items.map(({ path, disabledReason }) => [path, disabledReason]))).toEqual({
    shops: undefined,
    'shops/hue/team.md': undefined,
    'shops/Menu.PDF': undefined,
    'shops/film.pdf': 'oversize',
    'shops/all.zip': 'unsupported_type',
    'shopsigns.txt': undefined,
    README: 'unsupported_type',
  })
})

test('includes only the checked files of a folder, each once, and only if they still exist', () => {
  expect(listFolderPickerItems(entries, '/shops').map(({ path }) => path)).toEqual([
    'shops/all.zip',
    'shops/film.pdf',
    'shops/Menu.PDF',
    'shops/hue/team.md',
  ])
  const chosen = [
    { path: 'shops', label: 'shops', kind: 'folder' as const },
    { path: 'shops/Menu.PDF', label: 'Menu.PDF', kind: 'file' as const },
  ]
  const paths = (checkedFiles: Record<string, string[]>) =>
    collectSelectedWorkspaceFiles(entries, chosen, checkedFiles).map(({ name }) => name)
  expect(paths({})).toEqual(['Menu.PDF'])
  expect(paths({ shops: ['shops/Menu.PDF', 'shops/hue/team.md', 'shops/gone.md'] })).toEqual(['team.md', 'Menu.PDF'])
})
