import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { ApiError } from '@/foundation/connection/api-error'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import type { KnowledgeSourceInput } from './knowledge-source'
import { useKnowledgeMutations } from './use-knowledge-mutations'
import { useKnowledgeSources } from './use-knowledge-sources'

const http = { get: vi.fn(), post: vi.fn(), fetchWithAuth: vi.fn(), rawUrl: (path: string) => `http://x${path}` }
const input: KnowledgeSourceInput = { scope: 'shared', source_kind: 'text', title: 'Menu', content: 'Tea' }

beforeAll(() => translator.load())
beforeEach(() => {
  vi.resetAllMocks()
  useToastStore.setState({ toasts: [] })
})

async function run<Result>(useHook: () => Result) {
  const running = renderDataHook(useHook, { http })
  const invalidate = vi.spyOn(running.queryClient, 'invalidateQueries')
  await vi.waitFor(() => expect(running.now).toBeDefined())
  return Object.assign(running, { staleKeys: () => invalidate.mock.calls.map(([filter]) => filter?.queryKey) })
}

const toasts = () => useToastStore.getState().toasts.map(({ title, message }) => [title, message])

test('sends sorted filters as separate parameters, and no request without a team', async () => {
  http.get.mockResolvedValue({ sources: [], total: 0 })
  await run(() => useKnowledgeSources('', {}))
  const sources = await run(() => useKnowledgeSources('t1', { statuses: ['stale', 'active'], sourceKinds: ['text'] }))
  await vi.waitFor(() => expect(sources.now.isSuccess).toBe(true))
  expect(http.get.mock.calls).toEqual([
    ['/v1/knowledge/sources?team_id=t1&limit=100&offset=0&status=active&status=stale&source_kind=text'],
  ])
})

test.each([
  [200, 'already'],
  [201, 'created'],
])('a response with status %i means "%s"', async (status, state) => {
  http.fetchWithAuth.mockResolvedValue(Response.json({ id: 's1' }, { status }))
  const changes = await run(() => useKnowledgeMutations('t1'))
  const result = await changes.now.createSource.mutateAsync(input)
  expect(result).toEqual({ source: { id: 's1' }, state, httpStatus: status })
  expect(changes.staleKeys()).toEqual([knowledgeKeys.all])
  expect(toasts()).toEqual([])
})

test("shows a readable message when a source can't be created, and rejects", async () => {
  http.fetchWithAuth.mockResolvedValue(
    Response.json({ error: { code: 'provider_billing', message: 'x' } }, { status: 402 }),
  )
  const changes = await run(() => useKnowledgeMutations('t1'))
  await expect(changes.now.createSource.mutateAsync(input)).rejects.toMatchObject({ code: 'provider_billing' })
  expect(toasts()).toEqual([['Could not save the source', expect.stringContaining('Wallet balance')]])
})

test('refetches everything after a version conflict, but only the status after another error', async () => {
  const changes = await run(() => useKnowledgeMutations('t1'))
  const update = () => changes.now.createSourceVersion.mutateAsync({ sourceId: 's1', input })
  for (const code of ['FAILED_PRECONDITION', 'HTTP_ERROR']) {
    http.post.mockRejectedValueOnce(new ApiError(code, 'current version mismatch'))
    await expect(update()).rejects.toThrow()
  }
  expect(changes.staleKeys()).toEqual([knowledgeKeys.all, knowledgeKeys.all])
  http.post.mockRejectedValueOnce(new ApiError('INVALID_REQUEST', 'Title too long'))
  await expect(update()).rejects.toThrow()
  expect(changes.staleKeys().at(-1)).toEqual(knowledgeKeys.status('t1', 's1'))
  http.post.mockResolvedValueOnce({ status: 'already_current' })
  await update()
  expect(toasts()).toEqual([
    ['The source changed', 'Review the latest version and try again.'],
    ['Could not queue update', 'Title too long'],
    ['Update queued', ''],
  ])
})

test('reports a conflict for a version that the previously signed-in user created in this tab', async () => {
  const member = { token: 'a', refreshToken: 'b', userId: 'owner', senderID: '', isPlatformAdmin: false }
  useAuthStore.getState().signIn(member)
  const changes = await run(() => useKnowledgeMutations('t1'))
  const update = () =>
    changes.now.createSourceVersion.mutateAsync({
      sourceId: 's1',
      input: { ...input, expected_current_version_id: 'v1' },
    })
  http.get.mockResolvedValue({ versions: [{ id: 'v1' }, { id: 'v2' }], current_version_id: 'v2' })
  http.post.mockResolvedValue({ status: 'queued' })
  await update()
  const refuseOnce = () =>
    http.post.mockRejectedValueOnce(new ApiError('FAILED_PRECONDITION', 'current version mismatch'))
  refuseOnce()
  await update()

  useAuthStore.getState().signIn({ ...member, userId: 'admin' })
  refuseOnce()
  await expect(update()).rejects.toThrow('mismatch')
  expect(toasts().at(-1)).toEqual(['The source changed', 'Review the latest version and try again.'])
  useAuthStore.getState().clear()
})
