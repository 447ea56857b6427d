import { serverTime } from '@/foundation/connection/server-clock'
import { type CronJob, type CronJobInput, type CronSchedule, cronJobLabel, normalizeCronPayload } from './cron-job'

/** The input for creating a copy of a job, with names that no other job has. */
export function duplicateOf(job: CronJob, others: readonly CronJob[], now = serverTime()): CronJobInput {
  const deliver = job.deliver ?? false
  const names = others.map(({ name }) => name)
  return {
    name: duplicateCronName(job.name, names),
    displayName: duplicateCronDisplayName(cronJobLabel(job), others.map(cronJobLabel)),
    schedule: scheduleForDuplicate(job.schedule, now),
    payload: normalizeCronPayload(job.payload),
    agentId: job.agentId ?? '',
    deliveryMode: job.deliveryMode,
    deliver,
    ...(deliver && {
      deliverChannel: job.deliverChannel,
      deliverTo: job.deliverTo,
      deliverPeerKind: job.deliverPeerKind,
    }),
    wakeHeartbeat: job.wakeHeartbeat ?? false,
    stateless: job.stateless,
  }
}

/**
 * "daily-report" becomes "daily-report-copy", then "daily-report-copy-2". A copy of a copy is numbered the same way.
 */
export function duplicateCronName(name: string, taken: readonly string[]): string {
  const base = name.trim().replace(/-copy(-\d+)?$/, '') || 'cron-job'
  return firstFree(taken, (number) => `${base}-copy${number > 1 ? `-${number}` : ''}`)
}

/** "Morning report" becomes "Morning report (copy)", then "Morning report (copy 2)". */
export function duplicateCronDisplayName(label: string, taken: readonly string[]): string {
  const base = label.trim().replace(/(?<!\s)\s*\(copy(\s+\d+)?\)$/i, '') || 'Cron job'
  const labels = taken.map((one) => one.trim())
  return firstFree(labels, (number) => `${base} (copy${number > 1 ? ` ${number}` : ''})`)
}

/** The time of a one-time job may have passed. The copy then runs ten minutes from now. */
export function scheduleForDuplicate(schedule: CronSchedule, now = serverTime()): CronSchedule {
  if (schedule.kind !== 'at') return schedule
  const isAhead = Number.isFinite(schedule.atMs) && Number(schedule.atMs) > now
  return isAhead ? schedule : { ...schedule, atMs: now + 10 * 60_000 }
}

function firstFree(taken: readonly string[], nameOf: (number: number) => string): string {
  let number = 1
  while (taken.includes(nameOf(number))) number += 1
  return nameOf(number)
}
