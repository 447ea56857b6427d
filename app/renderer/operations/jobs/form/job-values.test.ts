import { expect, it } from 'vitest'
import type { CronDeliveryTarget, CronJob, CronJobPatch } from '../cron-job'
import { deliveryTargetOptions, inferDeliveryPeerKind, withLegacyDeliveryTarget } from './delivery'
import {
  buildCronPatch,
  type CronJobEditValues,
  cronEditValuesFromJob,
  cronJobFormDefaults,
  cronJobInputFromForm,
  cronSlugFromName,
} from './job-values'

const TARGETS: CronDeliveryTarget[] = [
  { channel: 'club', chatId: '-7', title: 'Tasters', kind: 'group', peerKind: 'group' },
  { channel: 'club', chatId: '-7', kind: 'topic' },
  { channel: 'zalo', chatId: '42', kind: 'dm', conversationId: 'conversation-42' },
]

const JOB: CronJob = {
  id: '1',
  name: 'morning',
  displayName: 'Morning',
  agentId: 'agent',
  enabled: true,
  schedule: { kind: 'cron', expr: '05 07 * * *', tz: 'UTC' },
  payload: { kind: 'agent_turn', message: 'Go', command: 'dropped', attachments: 1 } as CronJob['payload'],
  deliver: true,
  deliveryMode: 'direct',
  deliverChannel: 'club',
  deliverTo: '-7',
  deliverPeerKind: 'group',
}
const PLAIN: CronJob = { ...JOB, schedule: { kind: 'cron', expr: '5 7 * * *', tz: 'UTC' } }
const HOURS = {
  ...JOB,
  schedule: { kind: 'every', everyMs: 7_200_000, expr: null, tz: 'Asia/Ho_Chi_Minh', atMs: null, jitterMs: 500 },
} as unknown as CronJob
const ONCE: CronJob = { ...JOB, schedule: { kind: 'at', atMs: new Date(2030, 0, 31, 23, 59, 42).getTime() } }

// Name, stored job, edits, and the expected patch.
it.each<[string, CronJob, Partial<CronJobEditValues>, CronJobPatch]>([
  ['nothing without edits', PLAIN, {}, {}],
  ['nothing for spaces around a name', PLAIN, { displayName: ' Morning ' }, {}],
  [
    'a new message',
    PLAIN,
    { message: 'Stop' },
    { payload: { kind: 'agent_turn', message: 'Stop', attachments: 1 } as CronJob['payload'] },
  ],
  // Sending a schedule would postpone the next run, so an equivalent one isn't sent.
  ['no schedule that only differs in spelling', JOB, { displayName: 'Evening' }, { displayName: 'Evening' }],
  [
    'no interval schedule that only has additional fields',
    HOURS,
    { displayName: 'Evening' },
    { displayName: 'Evening' },
  ],
  [
    'a new interval together with unknown fields of the schedule',
    HOURS,
    { everyValue: 3 },
    { schedule: { kind: 'every', everyMs: 10_800_000, jitterMs: 500 } as CronJob['schedule'] },
  ],
  [
    'no time zone for the one of the server',
    PLAIN,
    { timezone: '__system__' },
    { schedule: { kind: 'cron', expr: '5 7 * * *' } },
  ],
  // The field has no seconds, and it can't distinguish the two equal hours when daylight saving time ends.
  ['no unedited time of a one-time run', ONCE, { displayName: 'Evening' }, { displayName: 'Evening' }],
  [
    'a new time of a one-time run',
    ONCE,
    { atLocal: '2030-01-31T23:58' },
    { schedule: { kind: 'at', atMs: new Date(2030, 0, 31, 23, 58).getTime() } },
  ],
  [
    'empty fields for no delivery',
    PLAIN,
    { deliver: false },
    { deliver: false, deliveryMode: 'none', deliverChannel: '', deliverTo: '' },
  ],
  [
    'a new target with its kind',
    PLAIN,
    { deliverChannel: 'zalo', deliverTo: '42' },
    { deliverChannel: 'zalo', deliverTo: '42', deliverPeerKind: 'direct' },
  ],
  ['a new target of unknown kind', PLAIN, { deliverTo: '99' }, { deliverTo: '99' }],
])('sends %s', (_, job, changes, patch) => {
  expect(buildCronPatch(job, { ...cronEditValuesFromJob(job), ...changes }, TARGETS)).toEqual(patch)
})

it('creates the input from the form, with a target only if the job delivers', () => {
  const values = { ...cronJobFormDefaults(), name: 'a', displayName: ' A ', message: ' Go ', agentId: 'agent' }
  const target = { deliverChannel: 'zalo', deliverTo: ' 42 ' }
  expect(cronJobInputFromForm({ ...values, ...target }, TARGETS)).toEqual({
    name: 'a',
    displayName: 'A',
    agentId: 'agent',
    schedule: { kind: 'every', everyMs: 3_600_000 },
    payload: { kind: 'agent_turn', message: 'Go' },
    deliver: false,
    deliveryMode: 'none',
    wakeHeartbeat: false,
  })
  expect(cronJobInputFromForm({ ...values, ...target, deliver: true }, TARGETS)).toMatchObject({
    deliveryMode: 'direct',
    deliverChannel: 'zalo',
    deliverTo: '42',
    deliverPeerKind: 'direct',
    deliveryConversationId: 'conversation-42',
  })
})

it.each([
  ['club', '-7', 'group'],
  ['zalo', '42', 'direct'],
  ['browser', 'typed', 'direct'],
  ['zalo_oa', '5:topic:7', 'group'],
  ['zalo', '99', undefined],
  ['club', ' ', undefined],
])('infers the kind of the target %s / %s: %s', (channel, to, kind) => {
  expect(inferDeliveryPeerKind(channel, to, TARGETS)).toBe(kind)
})

it('offers each chat of a channel once, after the current one if the server no longer lists it', () => {
  const t = (key: string, values?: object) => `${key} ${Object.values(values ?? {})}`.trim()
  expect(deliveryTargetOptions('club', '', TARGETS, t)).toEqual([
    { value: '-7', label: 'Tasters (-7) · detail.targetKind.group' },
  ])
  expect(deliveryTargetOptions('club', ' 99 ', TARGETS, t)[0]).toEqual({
    value: '99',
    label: 'detail.currentDeliveryTarget 99',
    displayLabel: '99',
  })
  expect(withLegacyDeliveryTarget({ ...JOB, deliverTo: '99' }, TARGETS).at(-1)).toMatchObject({
    channel: 'club',
    chatId: '99',
    kind: 'group',
  })
  expect(withLegacyDeliveryTarget(JOB, TARGETS)).toEqual(TARGETS)
})

it.each([
  ['Nhắc việc buổi sáng', 'nhac-viec-buoi-sang'],
  [' ', 'cron-job'],
  ['!!!', 'cron-job'],
])('converts the name "%s" to the slug %s', (name, code) => {
  expect(cronSlugFromName(name)).toBe(code)
})
