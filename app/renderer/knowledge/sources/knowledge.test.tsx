import { beforeAll, expect, test } from 'vitest'
import { ApiError } from '@/foundation/connection/api-error'
import { translator } from '@/foundation/texts/translator'
import english from '@/texts/common.en'
import texts from '@/texts/knowledge.en'
import { getKnowledgeErrorText, isVersionConflict, KNOWLEDGE_ERROR_CODES } from './knowledge-errors'
import type { KnowledgeStatus } from './knowledge-source'
import { withTeamId } from './use-knowledge-mutations'
import { knowledgeStatusPollInterval } from './use-knowledge-sources'
import { toWorkspacePickerItems, type WorkspaceEntry } from './workspace-picker-items'

beforeAll(() => translator.load())

const { errors, states } = texts

test.each([
  [new ApiError('provider_billing', 'no money'), errors.provider_billing],
  [
    new ApiError('INVALID_REQUEST', 'x', {
      error: { error_code: 'knowledge_source_managed', code: 'INVALID_REQUEST' },
    }),
    errors.knowledge_source_managed,
  ],
  [new ApiError('HTTP_ERROR', 'x', { error: 'text', error_code: 'stage_failed' }), errors.stage_failed],
  [
    new ApiError('INVALID_REQUEST', 'Title too long', {
      error: { code: 'INVALID_REQUEST' },
      error_code: 'stage_failed',
    }),
    'Title too long',
  ],
  [new ApiError('INVALID_REQUEST', ' Invalid scope '), states.fallbackError],
  [new ApiError('INVALID_REQUEST', 'json: unknown field "scop"'), states.fallbackError],
  [new ApiError('INTERNAL', 'nil pointer'), english.errors.serverError],
  [new Error(' '), states.fallbackError],
  [new Error('Failed to fetch'), 'Failed to fetch'],
])('shows the error %o as "%s"', (error, text) => {
  expect(getKnowledgeErrorText(error)).toBe(text)
})

test('has a text for every error code', () => {
  expect([...KNOWLEDGE_ERROR_CODES].sort()).toEqual(Object.keys(errors).sort())
})

test.each([
  [new ApiError('FAILED_PRECONDITION', 'current version mismatch'), true],
  [new ApiError('HTTP_ERROR', 'Conflict'), true],
  [new ApiError('INTERNAL', 'current version mismatch'), false],
  [new ApiError('FAILED_PRECONDITION', 'The source is processed'), false],
  [new Error('conflict'), false],
])('%o is a version conflict: %s', (error, is) => {
  expect(isVersionConflict(error)).toBe(is)
})

test('polls the status only while the source is being processed', () => {
  const status = (summary: string, ...stages: string[]) =>
    ({ job: null, job_summary: { status: summary }, stages: stages.map((one) => ({ status: one })) }) as KnowledgeStatus
  expect(knowledgeStatusPollInterval(status('retryable', 'completed', 'failed'))).toBe(false)
  expect(knowledgeStatusPollInterval(status('completed', 'completed', 'running'))).toBe(2500)
  expect(knowledgeStatusPollInterval(status('pending'))).toBe(2500)
  expect(knowledgeStatusPollInterval(undefined)).toBe(false)
})

test('adds the team to a path with or without a query', () => {
  expect(withTeamId('/a', ' t 1 ')).toBe('/a?team_id=t%201')
  expect(withTeamId('/a?b=1', 't')).toBe('/a?b=1&team_id=t')
  expect(withTeamId('/a', ' ')).toBe('/a')
})

const file = (path: string, size = 1): WorkspaceEntry => ({
  name: path.split(/[\\/]/).at(-1) ?? '',
  path,
  is_dir: false,
  size,
})

test('lists matching workspace entries once, folders first', () => {
  const entries = [
    file('\\menu\\Zebra.md'),
    file('menu/épices.md'),
    file('/menu/Zebra.md', 9),
    file('other/notes.txt'),
    { name: 'menu', path: 'menu', is_dir: true, size: 0 },
  ]
  const items = toWorkspacePickerItems(entries, { query: ' MENU ', sourceLabel: 'AGENT' })
  expect(items.map(({ path }) => path)).toEqual(['menu', 'menu/épices.md', 'menu/Zebra.md'])
  expect(items[2]).toEqual({
    id: 'menu/Zebra.md',
    label: 'Zebra.md',
    path: 'menu/Zebra.md',
    source: 'workspace',
    kind: 'file',
    sourceLabel: 'AGENT',
    size: 1,
    isDirectory: false,
    disabled: false,
  })
  expect(toWorkspacePickerItems(entries)).toHaveLength(4)
})

test.each([
  ['menu.PDF', 52_428_800, undefined],
  ['menu.pdf', 52_428_801, 'oversize'],
  ['all.zip', 52_428_801, 'oversize'],
  ['all.zip', 1, 'unsupported_type'],
  ['v1.2/LICENSE', 1, 'unsupported_type'],
  ['.env', 1, undefined],
])('gives the reason for rejecting "%s" with %i bytes: %s', (path, size, reason) => {
  const [item] = toWorkspacePickerItems([file(path, size)], { disableUnsupportedFiles: true })
  expect([item?.disabled, item?.disabledReason]).toEqual([!!reason, reason])
})
