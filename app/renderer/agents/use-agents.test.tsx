import { beforeAll, expect, it, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { useAgents } from './use-agents'

beforeAll(() => useAuthStore.setState({ connected: true }))

const httpWith = (response: () => unknown) => ({ get: async () => response() })
const fail = () => Promise.reject(new Error('No answer'))

it("uses the gateway's list if the server returns no agents", async () => {
  const listed = [
    { id: 'a', model: 'atlas', agentType: 'predefined', isRunning: true },
    { id: 'b', model: 'atlas' },
  ]
  const ws = { call: async () => ({ agents: listed }) }
  const running = renderDataHook(useAgents, { http: httpWith(() => ({ agents: [] })), ws })
  await vi.waitFor(() => expect(running.now.agents).toHaveLength(2))
  const known = { owner_id: '', provider: '', model: 'atlas', workspace: '', is_default: false }
  const limits = { context_window: 0, max_tool_iterations: 0, restrict_to_workspace: false }
  expect(running.now.agents).toEqual([
    { id: 'a', agent_key: 'a', agent_type: 'predefined', status: 'active', ...known, ...limits },
    { id: 'b', agent_key: 'b', agent_type: 'open', status: 'inactive', ...known, ...limits },
  ])
})

it('keeps known details of agents that the gateway still lists', async () => {
  const linh = { id: 'a', agent_key: 'care', display_name: 'Linh', status: 'active' }
  const response = vi.fn<() => unknown>(() => ({ agents: [linh, { ...linh, id: 'gone', agent_key: 'former' }] }))
  const ws = { call: async () => ({ agents: [{ id: 'a' }, { id: 'new' }] }) }
  const running = renderDataHook(useAgents, { http: httpWith(response), ws })
  await vi.waitFor(() => expect(running.now.agents).toHaveLength(2))
  response.mockImplementation(fail)
  await running.now.refresh()
  await vi.waitFor(() => expect(running.now.agents).toMatchObject([linh, { id: 'new', agent_key: 'new' }]))
})

it("repeats the request before it uses the gateway's list", async () => {
  const response = vi
    .fn<() => unknown>(() => ({ agents: [{ id: 'a', display_name: 'Linh' }] }))
    .mockImplementationOnce(fail)
  const running = renderDataHook(useAgents, {
    http: httpWith(response),
    ws: { call: async () => ({ agents: [{ id: 'a' }] }) },
  })
  await vi.waitFor(() => expect(running.now.agents).toMatchObject([{ display_name: 'Linh' }]))
})

it('keeps the list while the server is unreachable', async () => {
  const response = vi.fn<() => unknown>(() => ({ agents: [{ id: 'a', agent_key: 'a', status: 'active' }] }))
  const running = renderDataHook(useAgents, { http: httpWith(response), ws: { isOffline: true } })
  await vi.waitFor(() => expect(running.now.agents).toHaveLength(1))
  response.mockImplementation(fail)
  await running.now.refresh()
  expect(response).toHaveBeenCalledTimes(2)
  expect(running.now).toMatchObject({ agents: [{ id: 'a' }], loading: false, error: undefined })
})
