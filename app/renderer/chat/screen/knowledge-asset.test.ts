import { expect, test } from 'vitest'
import type { KnowledgeSource } from '@/knowledge/sources/knowledge-source'
import type { ChatMessage, MediaItem } from '../chat-message'
import { assetOf, isKnowledgeConflictError, withCurrentTarget, withRegistrations } from './knowledge-asset'

const menu = { id: 'm1', fileName: 'menu.jpg', kind: 'image', status: 'available', path: '' } as MediaItem
const source = {
  id: 's1',
  title: 'Tết menu',
  source_kind: 'attachment',
  canonical_ref: 'm1',
  current_version_id: 'v1',
  metadata: { annotation: ' ', deliveryPolicy: 'never' },
} as KnowledgeSource

test('creates a new version of a known file, and a new source for any other file', () => {
  const known = assetOf(menu, 'The new menu', [{ ...source, source_kind: 'text', id: 's0' }, source])
  expect(known).toMatchObject({
    title: 'Tết menu',
    annotation: 'The new menu',
    deliveryPolicy: 'never',
    target: { sourceId: 's1', expectedCurrentVersionId: 'v1' },
  })
  const fresh = assetOf(menu, 'The new menu', [])
  expect(fresh).toMatchObject({ title: 'menu.jpg', deliveryPolicy: 'internal_only', mode: 'create', target: null })
})

test('points the open file to the newest version after a conflict', () => {
  const asset = assetOf(menu, '', [source])
  expect(withCurrentTarget(asset, [{ ...source }])).toBe(asset)
  const newest = withCurrentTarget(asset, [{ ...source, current_version_id: 'v2' }])
  expect(newest.target?.expectedCurrentVersionId).toBe('v2')
  expect(withCurrentTarget(asset, [])).toMatchObject({ mode: 'create', target: null })
  expect(
    ['Version CONFLICT', 'not the current version', 'disk full'].map((text) => isKnowledgeConflictError(Error(text))),
  ).toEqual([true, true, false])
})

test('copies only messages with a file that is being added', () => {
  const messages = [{ content: 'a' }, { content: 'b', mediaItems: [menu] }] as ChatMessage[]
  expect(withRegistrations(messages, {})).toBe(messages)
  const marked = withRegistrations(messages, { m1: { state: 'adding' } })
  expect(marked[0]).toBe(messages[0])
  expect(marked[1]?.mediaItems?.[0]?.knowledgeRegistration).toEqual({ state: 'adding' })
})
