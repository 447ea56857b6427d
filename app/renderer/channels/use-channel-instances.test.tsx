import { beforeEach, expect, test, vi } from 'vitest'
import { useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import type { ChannelInstanceFilter } from './channel-instance'
import { useChannelInstances } from './use-channel-instances'

const http = { get: vi.fn(), delete: vi.fn(), post: vi.fn() }

beforeEach(() => {
  vi.resetAllMocks()
  useToastStore.setState({ toasts: [] })
})

async function listed(filter?: ChannelInstanceFilter) {
  const shown = renderDataHook(() => useChannelInstances(filter), { http })
  await vi.waitFor(() => expect(shown.now?.loading).toBe(false))
  return shown
}

test('filters by purpose, even if the server returns other channels', async () => {
  http.get.mockResolvedValue({
    instances: [
      { id: '1', purpose: 'customer', agent_id: '00000000-0000-0000-0000-000000000000' },
      { id: '2', purpose: 'internal' },
      { id: '3', purpose: 'customer', name: 'shop', agent_id: null, display_name: null, config: null },
    ],
    total: 3,
  })
  const shown = await listed({ purpose: 'customer' })
  expect(http.get).toHaveBeenCalledWith('/v1/channels/instances', expect.objectContaining({ purpose: 'customer' }))
  expect(shown.now.instances).toHaveLength(2)
  // Missing and null fields become empty.
  expect(shown.now.instances).toMatchObject([
    { id: '1', agent_id: '', channel_type: '', enabled: false },
    { id: '3', agent_id: '', name: 'shop' },
  ])
  expect(shown.now.instances[1]?.config).toBeUndefined()
})

test('treats an empty response as an empty list', async () => {
  http.get.mockResolvedValue({})
  expect((await listed()).now).toMatchObject({ instances: [], isError: false })
})

test('a failed change shows a toast and rejects, a successful one waits for the refetched list', async () => {
  http.get.mockResolvedValue({ instances: [], total: 0 })
  const shown = await listed()
  http.delete.mockRejectedValue(new Error('in use'))
  await expect(shown.now.deleteInstance.mutateAsync('a/b')).rejects.toThrow('in use')
  expect(http.delete).toHaveBeenCalledWith('/v1/channels/instances/a%2Fb')
  expect(useToastStore.getState().toasts).toMatchObject([{ title: 'Failed to delete channel' }])
  expect(http.get).toHaveBeenCalledTimes(1)

  http.post.mockResolvedValue({ id: 'new' })
  await expect(shown.now.createInstance.mutateAsync({ name: 'shop', display_name: 'Shop' })).resolves.toEqual({
    id: 'new',
  })
  expect(http.get).toHaveBeenCalledTimes(2)
  expect(useToastStore.getState().toasts.at(-1)).toMatchObject({
    title: 'Channel created',
    message: 'shop has been added',
  })
})
