import type { Page } from '@playwright/test'
import { longestTask } from '../tests/main-thread'
import type { Measurement } from './bench'

const ROUNDS = 5

/**
 * Measures the longest task of the main thread during `act`. Until it ends, the page can't respond to the user, and
 * people notice more than 50 ms. The fastest of several rounds counts, because other load on the machine can only slow
 * it down. `prepare` resets the page before each round.
 */
export async function measureLongTask(
  page: Page,
  name: string,
  act: () => Promise<unknown>,
  prepare: () => Promise<unknown> = async () => {},
): Promise<Measurement> {
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round += 1) {
    await prepare()
    times.push(await longestTask(page, act))
  }
  return {
    name: `Longest task, ${name}`,
    value: Math.min(...times),
    unit: 'ms',
    limit: 50,
    details: [`${times.map((time) => time.toFixed(1)).join(', ')} ms in ${ROUNDS} rounds`],
  }
}
