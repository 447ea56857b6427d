import { expect, test } from 'vitest'
import { stepNumber } from './step-number'

test.each<[number, 1 | -1, Parameters<typeof stepNumber>[2], number]>([
  [12, 1, { step: 5, min: 5, max: 300 }, 15],
  [12, -1, { step: 5, min: 5, max: 300 }, 10],
  [0, 1, { step: 1, min: 5 }, 5],
  [300, 1, { step: 5, min: 5, max: 300 }, 300],
  [0, -1, { step: 1 }, -1],
  [12.5, 1, { step: 'any' }, 13.5],
  // 0.3 / 0.05 is 5.999… in floating-point arithmetic.
  [0.3, 1, { step: 0.05 }, 0.35],
  [0.35, -1, { step: 0.05 }, 0.3],
])('steps from %d by %d with %o to %d', (value, direction, steps, next) => {
  expect(stepNumber(value, direction, steps)).toBe(next)
})
