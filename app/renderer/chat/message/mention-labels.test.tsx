import { expect, test } from 'vitest'
import { lastPathSegment, mentionDisplayLabel, mentionWorkspacePath, normalizeWorkspacePath } from './mention-labels'

const source = 'workspace'

test.each([
  [{ id: 'x', label: 'Menu of March', path: 'docs/menu.md' }, 'Menu of March'],
  [{ id: 'x', label: 'docs/menu.md', path: 'docs\\menu.md' }, 'menu.md'],
  [{ id: 'x', label: 'workspace/docs/menu.md', path: '/app/workspace/docs/menu.md' }, 'menu.md'],
  [{ id: 'x', label: 'C:\\data\\menu.md', path: 'docs/other.md' }, 'other.md'],
  [{ id: 'docs/menu.md', label: '' }, 'menu.md'],
  [{ id: '', label: ' Only a label ' }, 'Only a label'],
])('labels %j as "%s"', (mention, label) => {
  expect(mentionDisplayLabel({ source, ...mention })).toBe(label)
})

test.each([
  ['/app/data/tenants/lotus/tavelmir-agent/teams/care/notes/a.md', 'notes/a.md'],
  ['app\\data\\tenants\\lotus\\agents\\sales\\a.md', 'a.md'],
  ['APP/DATA/teams/care/a.md', 'a.md'],
  ['D:/workspace/a.md', 'a.md'],
  ['tenants/lotus/agents/sales/workspace/a.md', 'a.md'],
  ['workspaces/a.md', 'workspaces/a.md'],
  ['app/data/x/a.md', 'x/a.md'],
  ['  ', ''],
])('makes %s relative to the workspace: "%s"', (path, inside) => {
  expect(normalizeWorkspacePath(path)).toBe(inside)
})

test('uses the id if there is no path', () => {
  expect(mentionWorkspacePath({ id: 'workspace/a.md', source })).toBe('a.md')
  expect(lastPathSegment('notes\\2025\\')).toBe('2025')
})
