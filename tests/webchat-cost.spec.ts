import { expect, PAGE, test, widgetOn } from './shop'

test('causes no layout shift and adds no global variable', async ({ page, shop }) => {
  const snippet = shop.html.slice(PAGE.length)
  shop.html = PAGE
  await page.goto(shop.url)
  const names = () => page.evaluate(() => Object.getOwnPropertyNames(window))
  const before = await names()
  await page.evaluate((markup) => {
    document.body.append(document.createRange().createContextualFragment(markup))
  }, snippet)
  await expect(widgetOn(page).launcher).toBeVisible()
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
