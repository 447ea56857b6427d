import type { Hook, HookEvent } from '@/resources/hooks/use-hooks'

/** The number of hooks for each event, highest first. Ties keep the order of the list. */
export function countByEvent(hooks: Pick<Hook, 'event'>[]): [event: HookEvent, count: number][] {
  const counts = new Map<HookEvent, number>()
  for (const { event } of hooks) counts.set(event, (counts.get(event) ?? 0) + 1)
  return [...counts].sort(([, a], [, b]) => b - a)
}
