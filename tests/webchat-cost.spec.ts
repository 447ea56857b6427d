import { longestTask } from './main-thread'
import { expect, PAGE, test, widgetOn } from './shop'

// The pictures of a recording would take longer than what is measured here.
test.use({ trace: 'off' })
// Most of it is the browser's own work for a frame, which takes longer on a busy machine.
test.describe.configure({ retries: 3 })

test('costs the page no long task, no shift and no name', async ({ page, shop }) => {
  const snippet = shop.html.slice(PAGE.length)
  shop.html = PAGE
  await page.goto(shop.url)
  const names = () => page.evaluate(() => Object.getOwnPropertyNames(window))
  const before = await names()
  // Nothing but the widget's own work: a locator would bring the test's tools into the page.
  const longest = await longestTask(page, () =>
    page.evaluate((markup) => {
      document.body.append(document.createRange().createContextualFragment(markup))
      return new Promise((done) => setTimeout(done, 1500))
    }, snippet),
  )
  await expect(widgetOn(page).launcher).toBeVisible()
  expect(longest).toBeLessThan(50)
  expect(await names()).toEqual(before)
  const shifts = await page.evaluate(
    () =>
      new Promise((resolve) => {
        new PerformanceObserver((list) => resolve(list.getEntries().length)).observe({
          type: 'layout-shift',
          buffered: true,
        })
        setTimeout(() => resolve(0), 200)
      }),
  )
  expect(shifts).toBe(0)
})
