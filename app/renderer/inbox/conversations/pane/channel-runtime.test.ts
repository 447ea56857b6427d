import { expect, test } from 'vitest'
import type { ChannelRuntime } from '../inbox-conversation'
import { canReconnectChannel, canReply, needsChannelSignIn, runtimeLabelKey } from './channel-runtime'

test.each<[ChannelRuntime, string, string]>([
  [{ state: 'failed', failureKind: 'auth', retryable: true }, 'sign in', 'signInRequired'],
  [{ state: 'stopped', remediationCode: 'reauth' }, 'sign in', 'signInRequired'],
  [{ state: 'failed', failureKind: 'config' }, 'wait', 'failed'],
  [{ state: 'disabled', retryable: true }, 'wait', 'disabled'],
  [{ state: 'starting' }, 'wait', 'starting'],
  [{ state: 'starting', retryable: true }, 'reconnect', 'starting'],
  [{ state: 'unavailable' }, 'reconnect', 'unavailable'],
  [{ state: 'asleep' }, 'wait', 'unavailable'],
])('for a channel that is down with %j, offers: %s', (state, remedy, label) => {
  const runtime = { available: false, ...state }
  const found = needsChannelSignIn(runtime) ? 'sign in' : canReconnectChannel(runtime) ? 'reconnect' : 'wait'
  expect(found).toBe(remedy)
  expect(runtimeLabelKey(runtime)).toBe(`runtime.${label}`)
})

test('allows replies only on an available channel, including a degraded one', () => {
  const degraded = { available: true, state: 'degraded', retryable: true }
  expect(canReply({ status: 'eligible', channelRuntime: degraded })).toBe(true)
  expect(canReconnectChannel(degraded)).toBe(false)
  expect(canReply({ status: 'stale', channelRuntime: degraded })).toBe(false)
  expect(canReply({ status: 'eligible' })).toBe(false)
  expect(canReconnectChannel(undefined)).toBe(false)
})
