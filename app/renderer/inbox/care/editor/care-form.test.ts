import { expect, test } from 'vitest'
import {
  type CareDelayUnit,
  type CareFormValues,
  careCampaignInput,
  careFormValues,
  formatCareDuration,
  nextStep,
  secondsToDelay,
} from './care-form'
import { careFormSchema } from './care-form-schema'

const HOUR = 3600
const DAY = 24 * HOUR

test.each([
  [0, '5 minutes'],
  [90, '2 minutes'],
  [1.5 * HOUR, '90 minutes'],
  [2 * HOUR, '2 hours'],
  [2 * DAY, '2 days'],
])('shows a delay of %d seconds as %s in the form', (seconds, text) => {
  const { delayValue, delayUnit } = secondsToDelay(seconds)
  expect(`${delayValue} ${delayUnit}`).toBe(text)
})

test.each([
  [0, 'immediately'],
  [20, 'mins 1'],
  [1.5 * HOUR, 'hoursMins 1 30'],
  [25 * HOUR, 'daysHours 1 1'],
  [DAY + HOUR / 2, 'days 1'],
])('formats a duration of %d seconds as "%s"', (seconds, text) => {
  const t = (key: string, values = {}) => [key.replace('care.detail.', ''), ...Object.values(values)].join(' ')
  expect(formatCareDuration(seconds, t)).toBe(text)
})

const step = (delayValue: number, delayUnit: CareDelayUnit, content = 'Hi') => ({
  delayValue,
  delayUnit,
  messageType: 'static' as const,
  content,
})

test('schedules a new message some time after the last one', () => {
  const next = (...steps: ReturnType<typeof step>[]) => {
    const { delayValue, delayUnit } = nextStep(steps)
    return `${delayValue} ${delayUnit}`
  }
  expect([next(), next(step(45, 'minutes')), next(step(2, 'hours')), next(step(3, 'days'))]).toEqual([
    '4 hours',
    '75 minutes',
    '6 hours',
    '5 days',
  ])
})

const form = (...steps: ReturnType<typeof step>[]): CareFormValues => ({
  name: ' Care ',
  description: '',
  campaignType: 'continuous',
  isEnabled: false,
  steps,
})
const errorPaths = (values: CareFormValues) =>
  careFormSchema.safeParse(values).error?.issues.map(({ path }) => path.join('.')) ?? []

test('rejects messages without content, and messages that are not later than the previous one', () => {
  expect(errorPaths(form())).toEqual([])
  expect(errorPaths(form(step(60, 'minutes'), step(30, 'minutes'), step(45, 'minutes')))).toEqual([
    'steps.1.delayValue',
  ])
  expect(errorPaths(form(step(1, 'days'), step(24, 'hours', ' ')))).toEqual(['steps.1.content', 'steps.1.delayValue'])
  expect(errorPaths({ ...form(), name: ' ' })).toEqual(['name'])
})

test('numbers the messages in their order', () => {
  const input = careCampaignInput(form(step(1, 'hours', ' a '), step(1, 'days', 'b')))
  expect(input).toMatchObject({ name: 'Care', steps: [{ stepIndex: 0, delaySeconds: HOUR, content: 'a' }, {}] })
  const stored = { ...input, id: '1', steps: [...(input.steps ?? [])].reverse() }
  expect(careFormValues(stored).steps.map(({ content }) => content)).toEqual(['a', 'b'])
})

test('keeps fields of a message that only other systems use', () => {
  const steps = [{ stepIndex: 0, delaySeconds: 90, messageType: 'static' as const, content: 'Hi', template_id: 't7' }]
  const campaign = { id: '1', name: 'Care', campaignType: 'continuous' as const, isEnabled: true, steps }
  expect(careCampaignInput(careFormValues(campaign)).steps).toEqual(steps)
})
