import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

export async function measure({ openPage }: Bench): Promise<Measurement[]> {
  const page = await openPage('/cron')
  const calendar = page.getByRole('dialog').getByRole('button', { name: 'Fixed schedule' })
  // Reloads the page before each round, because only the first use has to find all time zones.
  const openForm = async () => {
    await page.reload()
    await page.getByRole('button', { name: 'New Scheduled Task' }).click()
    await calendar.waitFor()
  }
  const showCalendar = async () => {
    await calendar.click()
    await page.getByLabel('Timezone').waitFor()
  }
  return [await measureLongTask(page, 'a calendar for a new job', showCalendar, openForm)]
}
