import type { Texts } from '@/foundation/texts/use-texts'
import type { ComboboxOption } from '@/foundation/ui/combobox'
import type { CronDeliveryMode, CronDeliveryTarget, CronJob } from '../cron-job'

/** The dashboard's own channels, which exist in every workspace. */
const DASHBOARD_CHANNELS = ['ws', 'browser']

export function withDashboardChannels(names: readonly string[]): string[] {
  return [...new Set([...names, ...DASHBOARD_CHANNELS])]
}

function deliveryTargetLabel({ title, chatId, kind }: CronDeliveryTarget, t: Texts<'cron'>['t']): string {
  const name = title ? `${title} (${chatId})` : chatId
  if (!kind) return name
  const isKnown = kind === 'group' || kind === 'dm' || kind === 'topic'
  return `${name} · ${isKnown ? t(`detail.targetKind.${kind}`) : kind}`
}

/**
 * The options for the chat: the current one, if it isn't among the known targets, then the known targets of the
 * channel.
 */
export function deliveryTargetOptions(
  channel: string,
  to: string,
  targets: readonly CronDeliveryTarget[],
  t: Texts<'cron'>['t'],
): ComboboxOption[] {
  if (!channel) return []
  const options = new Map<string, ComboboxOption>()
  for (const target of targets) {
    const { chatId } = target
    if (target.channel !== channel || !chatId.trim() || options.has(chatId)) continue
    options.set(chatId, { value: chatId, label: deliveryTargetLabel(target, t) })
  }
  const current = to.trim()
  if (!current || options.has(current)) return [...options.values()]
  const label = t('detail.currentDeliveryTarget', { value: current })
  return [{ value: current, label, displayLabel: current }, ...options.values()]
}

/** Whether the output is sent to a group or to a single person. Undefined if unknown. */
export function inferDeliveryPeerKind(
  channelText: string,
  toText: string,
  targets: readonly CronDeliveryTarget[],
): 'group' | 'direct' | undefined {
  const channel = channelText.trim()
  const to = toText.trim()
  if (!channel || !to) return undefined
  const { peerKind, kind = '' } = knownTarget(channel, to, targets) ?? {}
  if (peerKind === 'group' || ['group', 'topic'].includes(kind)) return 'group'
  if (peerKind === 'direct' || kind === 'dm' || DASHBOARD_CHANNELS.includes(channel)) return 'direct'
  return to.includes(':topic:') ? 'group' : undefined
}

export function knownTarget(channel: string, chatId: string, targets: readonly CronDeliveryTarget[]) {
  return targets.find((one) => one.channel === channel && one.chatId === chatId)
}

export function deliveryModeOfJob({ deliver }: Pick<CronJob, 'deliver'>): CronDeliveryMode {
  return deliver ? 'direct' : 'none'
}

/** Adds the target of an older job to the known ones, because the server may not list it. */
export function withLegacyDeliveryTarget(job: CronJob, targets: readonly CronDeliveryTarget[]): CronDeliveryTarget[] {
  const channel = job.deliverChannel?.trim()
  const chatId = job.deliverTo?.trim()
  if (!job.deliver || job.deliveryConversationId || !channel || !chatId || knownTarget(channel, chatId, targets))
    return [...targets]
  const peerKind = job.deliverPeerKind
  const kind = peerKind === 'group' ? 'group' : 'direct'
  return [...targets, { channel, chatId, kind, peerKind, source: 'cron_legacy_snapshot' }]
}
