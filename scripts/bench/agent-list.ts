import { agents } from '../../backend/areas/agents'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  const state = backend.stateOf(agents)
  const [first] = state.agents
  state.agents = Array.from({ length: 500 }, (_, n) => ({
    ...structuredClone(first),
    id: `agent-${n}`,
    agent_key: `agent-${n}`,
    display_name: `Trợ lý ${(n * 7919) % 500}`,
    status: n % 3 ? 'active' : 'inactive',
    is_default: false,
  }))
  const page = await openPage('/agents')
  const all = page.getByText('500 of 500 AI assistants').first()
  await all.waitFor()
  const sortAndFind = async () => {
    for (const order of ['Updated newest', 'Status', 'Name A-Z']) {
      await page.getByRole('combobox', { name: 'Sort by' }).click()
      await page.getByRole('option', { name: order }).click()
    }
    await page.getByRole('searchbox').fill('trợ lý 12')
    await page.getByText('11 of 500 AI assistants').first().waitFor()
    await page.getByRole('searchbox').fill('')
    await all.waitFor()
  }
  return [await measureLongTask(page, 'sorting and searching 500 agents', sortAndFind)]
}
