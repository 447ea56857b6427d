import { expect, test } from 'vitest'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { wasDelivered } from './message-delivery'

test('stops asking the server for a message when the session is over', async () => {
  const ws = { isConnected: false } as GatewayClient
  const sent = {
    agentId: 'a',
    sessionKey: 's',
    message: { role: 'user', content: 'Hi', timestamp: 0 },
    before: [],
  } as const
  await expect(wasDelivered(ws, sent, () => true)).resolves.toBe(true)
})
