import { billing } from '../backend/areas/billing'
import { expect, settled, test } from './app'
import { FORMS, formNamed } from './forms'
import { openForm, save } from './forms/form'

for (const [name, form] of Object.entries(FORMS)) {
  const { record, hasRevision, colleague } = form.stored ?? {}
  if (!record || !colleague) continue
  test(`a save doesn't overwrite another user's changes: ${name}`, async ({ page, backend }) => {
    const { theirs, type, mine, both } = colleague
    const stored = () => record(backend) ?? {}
    await openForm(page, form)
    await type(page)
    const { revision = 0 } = stored() as { revision?: number }
    Object.assign(stored(), structuredClone(theirs), hasRevision && { revision: revision + 1 })
    await save(page, form)
    if (hasRevision) {
      await expect(page.getByText(/changed (since|elsewhere)|meanwhile/).first()).toBeVisible()
      await save(page, form)
    }
    await expect.poll(stored).toMatchObject({ ...mine, ...both })
    expect(stored()).toMatchObject({ ...theirs, ...both })
  })
}

for (const name of ['workspace', 'budget'])
  test(`saving an unchanged dialog doesn't overwrite newer values: ${name}`, async ({ page, backend }) => {
    const form = formNamed(name)
    await openForm(page, form)
    const stored = form.stored?.record(backend) ?? {}
    const theirs = name === 'budget' ? { daily_budget_micro_vnd: 9e12 } : { name: 'Lotus & Friends' }
    Object.assign(stored, theirs)
    await save(page, form)
    await expect(page.getByRole('dialog')).toBeHidden()
    expect(stored).toMatchObject(theirs)
  })

for (const isRefetched of [false, true])
  test(`saves the chosen amount over another user's, ${isRefetched ? 'after a refetch' : 'without a refetch'}`, async ({
    page,
    backend,
  }) => {
    await page.clock.install()
    const form = formNamed('budget')
    await openForm(page, form)
    const { wallet } = backend.stateOf(billing)
    await page.getByRole('dialog').getByRole('button', { name: '500.000' }).click()
    wallet.daily_budget_micro_vnd = 9e12
    if (isRefetched) {
      const release = backend.faults.hold('workspace.wallet.get')
      await page.clock.runFor('01:01')
      await release()
      await settled(page)
    }
    await save(page, form)
    await expect.poll(() => wallet.daily_budget_micro_vnd).toBe(5e11)
  })
