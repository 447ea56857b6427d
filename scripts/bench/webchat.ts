import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

/** Measures the longest task when the widget is added to a customer's page. */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const page = await browser.newPage({ baseURL: backend.url })
  const shop = await (await fetch(`${backend.url}/sample-shop`)).text()
  const snippet = shop.match(/<script[^>]*webchat-loader[^>]*><\/script>/)?.[0] ?? ''
  if (!snippet) throw new Error('The sample shop has no widget')
  await page.route('**/sample-shop', (route) =>
    route.fulfill({ body: shop.replace(snippet, ''), contentType: 'text/html' }),
  )
  // A locator isn't used here, because its scripts would be measured too.
  const add = () =>
    page.evaluate((markup) => {
      document.body.append(document.createRange().createContextualFragment(markup))
      return new Promise((done) => setTimeout(done, 1500))
    }, snippet)
  const longest = await measureLongTask(page, 'adding the web chat to a page', add, () => page.goto('/sample-shop'))
  if (!(await page.locator('tavelmir-webchat').count())) throw new Error('The widget did not appear')
  return [longest]
}
