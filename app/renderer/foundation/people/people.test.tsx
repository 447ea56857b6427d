import { beforeEach, expect, test, vi } from 'vitest'
import { renderDataHook } from '../testing/render-data-hook'
import type { Contact } from './contact'
import { formatUserLabel } from './format-user-label'
import { useContactResolver } from './use-contact-resolver'
import { useUserPicker } from './use-user-picker'

const http = { get: vi.fn() }
beforeEach(() => vi.resetAllMocks())

test.each([
  ['', ''],
  [undefined, ''],
  ['system', 'System'],
  ['group:telegram:-100:7', 'Telegram -100:7'],
  ['group:telegram', 'group:telegram'],
  ['-10042', '#-10042'],
  ['12345678901234567890123', '#12345678901234567890123'],
  ['0d5a1f6e-3c1b-4f7a-9a55', '0d5a1f6e-3…9a55'],
  ['lan@lotuscoffee.vn', 'lan@lotuscoffee.vn'],
])('the id "%s" is shown as "%s"', (id, label) => {
  expect(formatUserLabel(id)).toBe(label)
})

test('a known contact is shown by name, otherwise by user name', () => {
  const contacts: Record<string, Contact> = {
    1: { id: '1', display_name: 'Lan', username: 'l' },
    2: { id: '2', username: 'minh' },
  }
  const resolve = (id: string) => contacts[id] ?? null
  expect(['1', '2', '3'].map((id) => formatUserLabel(id, resolve))).toEqual(['Lan', '@minh', '#3'])
})

test('useContactResolver looks up each id once in a single request, and sends none without ids', async () => {
  http.get.mockResolvedValue({ contacts: { b: { id: 'b', display_name: 'Bình' } } })
  renderDataHook(() => useContactResolver(['', undefined]), { http })
  const resolver = renderDataHook(() => useContactResolver(['b', 'a', 'b', '']), { http })
  await vi.waitFor(() => expect(resolver.now?.resolve('b')?.display_name).toBe('Bình'))
  expect(['a', 'constructor'].map(resolver.now.resolve)).toEqual([null, null])
  expect(http.get.mock.calls).toEqual([['/v1/contacts/resolve', { ids: 'b,a' }]])
})

test('useUserPicker returns people as options, with the uuid as value for workspace users', async () => {
  http.get.mockResolvedValue({
    results: [
      { id: 'u1', uuid: 'x-1', display_name: 'Lan', username: 'lan', source: 'tenant_user' },
      {
        id: '77',
        uuid: 'x-2',
        display_name: 'Minh',
        source: 'contact',
        channel_type: 'zalo_oa',
        merged_tenant_user_id: 'u1',
      },
    ],
  })
  const picker = renderDataHook(() => useUserPicker('n', 'direct', undefined, 'uuid'), { http })
  await vi.waitFor(() => expect(picker.now?.results).toHaveLength(2))
  expect(picker.now.options).toEqual([
    { value: 'x-1', label: 'Lan @lan (u1) [tenant]' },
    { value: '77', label: 'Minh (77) [zalo_oa] → u1' },
  ])
  expect(http.get).toHaveBeenCalledWith(
    '/v1/users/search',
    expect.objectContaining({ limit: '30', q: 'n', peer_kind: 'direct' }),
  )
})
