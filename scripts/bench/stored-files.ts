import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

const FILES = 10_000
const TEXT = 5 * 1024 ** 2
const LONG = 'báo cáo 00002.txt'

export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  backend.faults.respond('GET /v1/storage/files', { files: largeFolder() })
  const line = '2027-01-01 08:00 INFO one cup of coffee was served\n'
  const content = line.repeat(TEXT / Buffer.byteLength(line))
  backend.faults.respond('GET /v1/storage/files/:path', () => new Response(content))
  const page = await openPage('/storage')
  const text = page.getByRole('button', { name: LONG })
  await text.waitFor()

  const listing = await measureLongTask(page, `listing ${FILES} files`, async () => {
    const response = page.waitForResponse(/storage\/files$/)
    await page.getByRole('button', { name: 'Refresh' }).click()
    await response
    await page.waitForTimeout(300)
    await text.waitFor()
  })
  const scrolling = await measureLongTask(page, 'scrolling through them', async () => {
    await text.hover()
    for (let turn = 0; turn < 40; turn++) {
      await page.mouse.wheel(0, turn < 20 ? 900 : -900)
      await page.waitForTimeout(16)
    }
  })
  const reading = await measureLongTask(
    page,
    'showing a log of 5 MB',
    async () => {
      await text.click()
      await page.locator('pre > span').first().waitFor()
    },
    async () => {
      await page.getByRole('button', { name: 'báo cáo 00001.zip' }).click()
      await page.getByText('This file type is not supported').waitFor()
    },
  )
  return [listing, scrolling, reading]
}

function largeFolder() {
  const folder = { name: 'exports', path: 'exports', isDir: true, size: 0 }
  const files = Array.from({ length: FILES }, (_, index) => {
    const name = `báo cáo ${String((index * 7919) % FILES).padStart(5, '0')}.${index % 2 ? 'zip' : 'txt'}`
    return { name, path: `exports/${name}`, isDir: false, size: name === LONG ? TEXT : 1000 + index }
  })
  return [folder, ...files]
}
