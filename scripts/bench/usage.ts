import type { UsageTimeseriesPoint } from '../../app/renderer/operations/usage/use-usage-analytics'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

const DAYS = 365

/** Measures a click on another range, which re-renders seven charts and two tables. */
export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  backend.faults.respond('GET /v1/usage/timeseries', { points: Array.from({ length: DAYS }, (_, day) => dayOf(day)) })
  const page = await openPage('/usage')
  const lastChart = page.getByRole('table', { name: 'Memory & Knowledge Growth' })
  const showDays = async () => {
    await page.getByRole('button', { name: '30 days' }).click()
    await lastChart.getByRole('rowheader', { name: 'Jan 1', exact: true }).waitFor()
  }
  const showHours = async () => {
    await page.getByRole('button', { name: 'Today' }).click()
    await lastChart.getByRole('rowheader', { name: /^Jan 1, / }).waitFor()
  }
  return [await measureLongTask(page, `another range of ${DAYS} points`, showDays, showHours)]
}

function dayOf(day: number): UsageTimeseriesPoint {
  const requests = 200 + ((day * 7919) % 300)
  return {
    bucket_time: new Date(Date.UTC(2026, 0, 1 + day, 12)).toISOString(),
    input_tokens: requests * 2140,
    output_tokens: requests * 385,
    cache_read_tokens: requests * 910,
    request_count: requests,
    error_count: day % 9,
    llm_call_count: requests * 2,
    tool_call_count: requests,
    total_cost: requests * 0.004,
    avg_duration_ms: 1000 + requests,
    memory_docs: day,
    memory_chunks: day * 6,
    knowledge_entities: day * 3,
    knowledge_relations: day * 4,
  }
}
