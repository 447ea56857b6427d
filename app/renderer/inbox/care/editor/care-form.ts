import type { TextKey } from '@/foundation/texts/translator'
import type { CareCampaign, CareCampaignInput, CareCampaignStep } from '../use-care-campaigns'

export type CareDelayUnit = 'minutes' | 'hours' | 'days'

/** A message in the form. Stored fields that the form doesn't know are kept, too. */
export interface CareStepEntry {
  /** Counted from the start of the sequence. */
  delayValue: number
  delayUnit: CareDelayUnit
  /**
   * The stored delay. It is saved back unless the user changes it, since other systems may store fractions of a minute.
   */
  delaySeconds?: number
  messageType: CareCampaignStep['messageType']
  content: string
}

/** Fields that depend on each other: a merge takes them all from the same version. */
export const CARE_LINKED_FIELDS = [
  ['delayValue', 'delayUnit', 'delaySeconds'],
  ['messageType', 'content'],
] as const

export interface CareFormValues {
  name: string
  description: string
  campaignType: CareCampaign['campaignType']
  isEnabled: boolean
  steps: CareStepEntry[]
}

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const SECONDS: Record<CareDelayUnit, number> = { minutes: MINUTE, hours: HOUR, days: DAY }

export function careFormValues(campaign: CareCampaign): CareFormValues {
  const steps = [...(campaign.steps ?? [])].sort((a, b) => a.stepIndex - b.stepIndex)
  return {
    name: campaign.name ?? '',
    description: campaign.description ?? '',
    campaignType: campaign.campaignType ?? 'stop_on_reply',
    isEnabled: campaign.isEnabled ?? false,
    steps: steps.map(({ stepIndex, delaySeconds, messageType, content, ...others }) => ({
      ...others,
      ...secondsToDelay(delaySeconds),
      delaySeconds,
      messageType,
      content: content ?? '',
    })),
  }
}

export function careCampaignInput({ name, description, steps, ...rest }: CareFormValues): CareCampaignInput {
  return {
    ...rest,
    name: name.trim(),
    description: description.trim(),
    steps: steps.map(({ delayValue, delayUnit, delaySeconds, content, ...step }, stepIndex) => ({
      ...step,
      stepIndex,
      delaySeconds: delayToSeconds({ delayValue, delayUnit, delaySeconds }),
      content: content.trim(),
    })),
  }
}

type CareDelay = Pick<CareStepEntry, 'delayValue' | 'delayUnit' | 'delaySeconds'>

/** Uses the largest unit that gives a whole number. */
export function secondsToDelay(seconds: number): Pick<CareStepEntry, 'delayValue' | 'delayUnit'> {
  if (!(seconds > 0)) return { delayValue: 5, delayUnit: 'minutes' }
  if (seconds % DAY === 0) return { delayValue: seconds / DAY, delayUnit: 'days' }
  if (seconds % HOUR === 0) return { delayValue: seconds / HOUR, delayUnit: 'hours' }
  return { delayValue: Math.max(1, Math.round(seconds / MINUTE)), delayUnit: 'minutes' }
}

export function delayToSeconds({ delayValue, delayUnit, delaySeconds }: CareDelay): number {
  if (delaySeconds !== undefined) {
    const stored = secondsToDelay(delaySeconds)
    if (stored.delayValue === delayValue && stored.delayUnit === delayUnit) return delaySeconds
  }
  return Math.max(1, delayValue || 1) * SECONDS[delayUnit]
}

/** The time between the last message and a new one, in the unit of the last one. */
const DEFAULT_GAP: Record<CareDelayUnit, number> = { minutes: 30, hours: 4, days: 2 }

/** A new message, scheduled some time after the last one. */
export function nextStep(steps: readonly CareStepEntry[]): CareStepEntry {
  const { delayValue, delayUnit } = steps.at(-1) ?? { delayValue: 0, delayUnit: 'hours' as const }
  return {
    delayValue: (delayValue || 0) + DEFAULT_GAP[delayUnit],
    delayUnit,
    messageType: 'static',
    content: '',
  }
}

/** Formats a duration in at most two units, such as "1d 4h". */
export function formatCareDuration(
  seconds: number,
  t: (key: TextKey<'customers'>, values?: Record<string, number>) => string,
): string {
  if (seconds <= 0) return t('care.detail.immediately')
  const days = Math.floor(seconds / DAY)
  const hours = Math.floor((seconds % DAY) / HOUR)
  const mins = Math.floor((seconds % HOUR) / MINUTE)
  if (days > 0) return hours > 0 ? t('care.detail.daysHours', { days, hours }) : t('care.detail.days', { days })
  if (hours > 0) return mins > 0 ? t('care.detail.hoursMins', { hours, mins }) : t('care.detail.hours', { hours })
  return t('care.detail.mins', { mins: mins || 1 })
}
