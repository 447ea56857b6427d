import { expect, test } from './app'
import { FORMS } from './forms'
import { open, save } from './forms/form'

for (const [name, form] of Object.entries(FORMS)) {
  const { record, isRevised, colleague } = form.stored ?? {}
  if (!record || !colleague) continue
  test(`a save changes only what its person changed: ${name}`, async ({ page, backend }) => {
    const { theirs, type, mine, both } = colleague
    const stored = () => record(backend) ?? {}
    await open(page, form)
    await type(page)
    const { revision = 0 } = stored() as { revision?: number }
    Object.assign(stored(), structuredClone(theirs), isRevised && { revision: revision + 1 })
    await save(page, form)
    if (isRevised) {
      await expect(page.getByText(/changed (since|elsewhere)|meanwhile/).first()).toBeVisible()
      await save(page, form)
    }
    await expect.poll(stored).toMatchObject({ ...mine, ...both })
    expect(stored()).toMatchObject({ ...theirs, ...both })
  })
}
