import type { Page } from '@playwright/test'
import { longestTask } from '../tests/main-thread'
import type { Measurement } from './bench'

const ROUNDS = 5

/**
 * The longest time that `act` keeps the page from answering its user. A person notices more than 50 ms as a hitch.
 * The quickest of some rounds counts: whatever else the machine does only adds to a task. `prepare` sets the page back
 * before each round.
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
