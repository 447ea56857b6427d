import { isEqual } from '@/foundation/data/is-equal'
import { slugify } from '@/foundation/format/slugs'
import {
  type CronDeliveryTarget,
  type CronJob,
  type CronJobInput,
  type CronJobPatch,
  cronJobLabel,
  cronPayloadMessage,
} from '../cron-job'
import { buildCronSchedule, type CronScheduleFields, cronScheduleFields } from '../cron-schedule'
import { deliveryModeOfJob, inferDeliveryPeerKind, knownTarget } from './delivery'

/** The fields that the forms for new and existing jobs have in common. */
interface CommonValues extends CronScheduleFields {
  displayName: string
  /** The task for the agent. */
  message: string
  agentId: string
  deliver: boolean
  deliverChannel: string
  deliverTo: string
  wakeHeartbeat: boolean
}

export interface CronJobFormValues extends CommonValues {
  /** The slug. */
  name: string
}

export interface CronJobEditValues extends CommonValues {
  enabled: boolean
  deleteAfterRun: boolean
  stateless: boolean
}

/**
 * Linked fields: the schedule and the delivery target are each merged as a whole. A mix of two users' edits would make
 * no sense.
 */
export const JOB_LINKED_FIELDS = [
  [
    'scheduleKind',
    'everyValue',
    'everyUnit',
    'atLocal',
    'cronPreset',
    'cronExpr',
    'cronTime',
    'cronDayOfWeek',
    'cronDayOfMonth',
  ],
  ['deliver', 'deliverChannel', 'deliverTo'],
] as const

export function cronJobFormDefaults(): CronJobFormValues {
  return {
    ...cronScheduleFields({ schedule: { kind: 'every' } }),
    cronPreset: 'daily',
    cronExpr: '0 7 * * *',
    cronTime: '07:00',
    name: cronSlugFromName(''),
    displayName: '',
    message: '',
    agentId: '',
    deliver: false,
    deliverChannel: '',
    deliverTo: '',
    wakeHeartbeat: false,
  }
}

export function cronSlugFromName(displayName: string): string {
  return slugify(displayName.trim()) || 'cron-job'
}

/** Expects validated values. */
export function cronJobInputFromForm(values: CronJobFormValues, targets: readonly CronDeliveryTarget[]): CronJobInput {
  const { deliver, wakeHeartbeat } = values
  const deliverChannel = values.deliverChannel.trim()
  const deliverTo = values.deliverTo.trim()
  return {
    name: values.name.trim(),
    displayName: values.displayName.trim(),
    agentId: values.agentId.trim(),
    schedule: buildCronSchedule(values),
    payload: { kind: 'agent_turn', message: values.message.trim() },
    deliver,
    deliveryMode: deliver ? 'direct' : 'none',
    ...(deliver && {
      deliverChannel,
      deliverTo,
      deliverPeerKind: inferDeliveryPeerKind(deliverChannel, deliverTo, targets),
      deliveryConversationId: knownTarget(deliverChannel, deliverTo, targets)?.conversationId,
    }),
    wakeHeartbeat,
  }
}

export function cronEditValuesFromJob(job: CronJob, runAt?: string): CronJobEditValues {
  return {
    ...cronScheduleFields(job, runAt),
    displayName: cronJobLabel(job),
    message: cronPayloadMessage(job.payload),
    agentId: job.agentId ?? '',
    enabled: job.enabled,
    deliver: job.deliver ?? false,
    deliverChannel: job.deliverChannel ?? '',
    deliverTo: job.deliverTo ?? '',
    wakeHeartbeat: job.wakeHeartbeat ?? false,
    deleteAfterRun: job.deleteAfterRun ?? false,
    stateless: job.stateless ?? false,
  }
}

/** Only contains the fields that differ from the stored job. */
export function buildCronPatch(
  job: CronJob,
  values: CronJobEditValues,
  targets: readonly CronDeliveryTarget[],
): CronJobPatch {
  const { deliver } = values
  const message = values.message.trim()
  const stored = cronEditValuesFromJob(job)
  const schedule = buildCronSchedule(values)
  const next: CronJobPatch = {
    displayName: values.displayName.trim(),
    agentId: values.agentId.trim(),
    enabled: values.enabled,
    deliver,
    deliveryMode: deliver ? 'direct' : 'none',
    deliverChannel: deliver ? values.deliverChannel.trim() : '',
    deliverTo: deliver ? values.deliverTo.trim() : '',
    wakeHeartbeat: values.wakeHeartbeat,
    deleteAfterRun: values.deleteAfterRun,
    stateless: values.stateless,
  }
  const before: CronJobPatch = { ...stored, deliveryMode: deliveryModeOfJob(job) }
  const patch: CronJobPatch = Object.fromEntries(
    Object.entries(next).filter(([field, value]) => value !== before[field as keyof CronJobPatch]),
  )
  // Sending a schedule postpones the next run, so an unchanged one isn't sent. The comparison uses the form's fields,
  // because the stored schedule can contain more, such as seconds.
  if (!isEqual(schedule, buildCronSchedule(stored))) patch.schedule = { ...unknownFieldsOf(job.schedule), ...schedule }
  if (message !== stored.message) {
    const { command, ...payload } = job.payload ?? {}
    patch.payload = { ...payload, kind: 'agent_turn', message }
  }
  const peerKind = deliver && inferDeliveryPeerKind(values.deliverChannel, values.deliverTo, targets)
  if (peerKind && peerKind !== job.deliverPeerKind?.trim()) patch.deliverPeerKind = peerKind
  return patch
}

/** The fields of a schedule that the dashboard doesn't know. */
function unknownFieldsOf({ kind, everyMs, expr, tz, atMs, ...others }: CronJob['schedule']): object {
  return others
}
