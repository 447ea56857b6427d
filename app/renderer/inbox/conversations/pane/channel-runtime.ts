import type { ChannelRuntime, InboxConversation } from '../inbox-conversation'

type Runtime = ChannelRuntime | undefined

/** Whether a reply would reach the customer now. */
export function canReply({ status, channelRuntime }: Pick<InboxConversation, 'status' | 'channelRuntime'>): boolean {
  return status === 'eligible' && channelRuntime?.available === true
}

export function needsChannelSignIn(runtime: Runtime): boolean {
  return isDown(runtime) && (runtime?.failureKind === 'auth' || runtime?.remediationCode === 'reauth')
}

/** Whether reconnecting the channel may help. */
export function canReconnectChannel(runtime: Runtime): boolean {
  const { state = '', failureKind, retryable } = runtime ?? {}
  if (!isDown(runtime) || needsChannelSignIn(runtime) || state === 'disabled' || failureKind === 'config') return false
  return retryable === true || ['failed', 'stopped', 'unavailable'].includes(state)
}

const STATES = ['registered', 'starting', 'degraded', 'failed', 'stopped', 'disabled'] as const

/** The key of the text that describes the channel's state. */
export function runtimeLabelKey(runtime: ChannelRuntime) {
  if (needsChannelSignIn(runtime)) return 'runtime.signInRequired'
  return `runtime.${STATES.find((state) => state === runtime.state) ?? 'unavailable'}` as const
}

function isDown(runtime: Runtime): boolean {
  return runtime !== undefined && runtime.available !== true
}
