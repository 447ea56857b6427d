import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { aiData } from '../backend/areas/ai-data'
import { aiDataImport } from '../backend/areas/ai-data-import'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const choose = async (page: Page, field: string, option: string) => {
  await page.getByRole('combobox', { name: field, exact: true }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()

test('edits a record together with a colleague, and restores an earlier revision', async ({ page, backend }) => {
  await page.goto('/ai-data')
  await expect(page.getByRole('heading', { name: 'Suppliers' })).toBeVisible()
  await expect(page).toHaveURL(/\/ai-data$/)
  await expectAccessible(page)
  await expect(page.getByText('••••••').first()).toBeVisible()
  await page.getByRole('button', { name: 'Reveal' }).first().click()
  await expect(page.getByText('••••••')).toHaveCount(0)

  await choose(page, 'Filter field', 'Name')
  await page.getByPlaceholder('Filter value').fill('mekong')
  const row = page.getByRole('row', { name: /Mekong Dairy/ })
  await expect(page.getByRole('row', { name: /Highland/ })).toHaveCount(0)
  await row.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit record' })
  await expect(dialog.getByLabel('Terms')).toHaveValue(/"payment_days": 30/)

  // A colleague saves the record while it is open here.
  const saveAsColleague = (notes: string, revision: number) =>
    page.evaluate(
      async ([text, expected_revision]) => {
        const { state } = JSON.parse(localStorage.getItem('tavelmir:auth') ?? '{}')
        await fetch('/v1/ai-data/datasets/dataset-suppliers/records/suppliers-4', {
          method: 'PATCH',
          headers: { Authorization: `Bearer ${state.token}`, 'Content-Type': 'application/json' },
          body: JSON.stringify({
            expected_revision,
            payload: { name: 'Mekong Dairy', email: 'new@mekong.example', notes: text },
          }),
        })
      },
      [notes, revision] as const,
    )
  await saveAsColleague('Closed on Mondays', 1)
  // Fields without edits show the colleague's values.
  await expect(dialog.getByLabel('Notes')).toHaveValue('Closed on Mondays')
  await dialog.getByLabel('Terms').fill('{"payment_days": }')
  await dialog.getByRole('button', { name: 'Save record' }).click()
  await expect(dialog.getByText(/This isn't valid JSON/)).toBeVisible()
  await dialog.getByLabel('Terms').fill('{"payment_days": 7}')
  await dialog.getByLabel('Rating').fill('1')
  await dialog.getByRole('button', { name: 'Save record' }).click()
  await expect(dialog).toBeHidden()
  await expect(row).toContainText('Closed on Mondays')

  await row.getByRole('button', { name: 'History' }).click()
  const history = page.getByRole('dialog', { name: 'Record revisions' })
  await expect(history.getByRole('listitem')).toHaveCount(3)
  await history.getByRole('listitem').last().getByRole('button', { name: 'Restore revision' }).click()
  await expect(history.getByRole('heading', { name: 'Revision 4' })).toBeVisible()
  await history.getByRole('button', { name: 'Close' }).last().click()
  await expect(row).not.toContainText('Closed on Mondays')

  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export CSV' }).click()
  const file = await saving
  expect(file.suggestedFilename()).toBe('suppliers.csv')
  expect((await readFile(await file.path(), 'utf8')).trim().split('\n')).toHaveLength(2)
  expect(backend.faults.requests('POST /v1/ai-data/datasets/:id/export.csv')[0]?.params).toMatchObject({
    filters: [{ field: 'name', operator: 'contains', value: 'mekong' }],
    limit: 100_000,
  })

  // The next dataset doesn't have the filtered field.
  await page.getByRole('button', { name: /^Deliveries/ }).click()
  await expect(page.getByRole('row', { name: /DN-4200/ })).toBeVisible()
  await expect(page.getByPlaceholder('Filter value')).toHaveValue('')
  // Revealed values are masked again after a change of datasets.
  await page.getByRole('button', { name: /^Suppliers/ }).click()
  await expect(page.getByText('••••••').first()).toBeVisible()
})

test('hides archived records by default, and restores them', async ({ page }) => {
  await page.goto('/ai-data')
  const row = page.getByRole('row', { name: /Mekong Dairy/ })
  await row.getByRole('button', { name: 'Archive' }).click()
  await expect(row).toHaveCount(0)
  const archived = page.getByRole('switch', { name: 'Show archived' })
  await archived.click()
  await row.getByRole('button', { name: 'Restore' }).click()
  await expect(row.getByRole('button', { name: 'Archive' })).toBeVisible()
  await archived.click()
  await expect(page.getByRole('button', { name: 'Restore', exact: true })).toHaveCount(0)
  await expect(row).toBeVisible()
})

test('an ambiguous number in the filter sends no query and disables the export', async ({ page, backend }) => {
  await page.goto('/ai-data/dataset-suppliers')
  await choose(page, 'Filter field', 'Rating')
  await choose(page, 'Operator', 'greater than')
  const value = page.getByPlaceholder('Filter value')
  const rows = page.getByRole('row', { name: /Bean/ })
  await value.fill('4')
  await expect(rows).toHaveCount(1)
  const queries = () => backend.faults.requests('POST /v1/ai-data/datasets/:id/query')
  const queryCount = queries().length
  await value.fill('1.000')
  await expect(rows).toHaveCount(0)
  await expect(page.getByText('Enter a number like 1500 or 12.5.')).toBeVisible()
  await page.getByRole('button', { name: 'Apply' }).click()
  await page.getByRole('button', { name: 'Refresh data' }).click()
  await expect(page.getByRole('button', { name: /^Export CSV/ })).toBeDisabled()
  await settled(page)
  expect(queries()).toHaveLength(queryCount)
  await openTab(page, 'Schema')
  await openTab(page, 'Data')
  await expect(value).toHaveValue('1.000')

  // "is null" needs no value.
  await choose(page, 'Operator', 'is null')
  await expect(page.getByText('Nothing matches')).toBeVisible()
  expect(queries().at(-1)?.params).toMatchObject({ filters: [{ field: 'rating', operator: 'is_null' }] })
})

test('opens a record without a payload', async ({ page, backend }) => {
  const record = { id: 'suppliers-1', revision: 1, status: 'active' }
  backend.faults.respond('POST /v1/ai-data/datasets/:id/query', { records: [record] })
  await page.goto('/ai-data')
  await page.getByRole('button', { name: 'Edit' }).click()
  await expect(page.getByRole('dialog', { name: 'Edit record' }).getByLabel('Name')).toHaveValue('')
})

test('supports a field with the key "constructor"', async ({ page, backend }) => {
  const dataset = backend.stateOf(aiData).datasets.find(({ id }) => id === 'dataset-suppliers')
  dataset?.fields.unshift({ key: 'constructor', name: 'Constructor', type: 'text' })
  await page.goto('/ai-data/dataset-suppliers')
  const row = page.getByRole('row', { name: /Highland/ })
  await expect(row.getByRole('cell').first()).toHaveText('-')
  await row.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit record' })
  await expect(dialog.getByLabel('Constructor')).toHaveValue('')
  await dialog.getByLabel('Constructor').pressSequentially('An')
  await dialog.getByRole('button', { name: 'Save record' }).click()
  await expect(dialog).toBeHidden()
  await expect(row.getByRole('cell').first()).toHaveText('An')
})

test('saves a record that no longer matches the filter', async ({ page, backend }) => {
  await page.goto('/ai-data/dataset-suppliers')
  await choose(page, 'Filter field', 'Name')
  await page.getByPlaceholder('Filter value').fill('mekong')
  await expect(page.getByRole('row', { name: /Highland/ })).toHaveCount(0)
  const row = page.getByRole('row', { name: /Mekong Dairy/, includeHidden: true })
  await row.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit record' })
  await dialog.getByLabel('Rating').fill('1')
  const headers = { Authorization: `Bearer ${backend.accounts.login('admin@example.com', 'demo').access_token}` }
  const data = { expected_revision: 1, payload: { name: 'Delta Dairy', email: 'delta@example.com' } }
  await page.request.patch('/v1/ai-data/datasets/dataset-suppliers/records/suppliers-4', { headers, data })
  await expect(row).toHaveCount(0)
  await expect(dialog.getByLabel('Name')).toHaveValue('Delta Dairy')
  await dialog.getByRole('button', { name: 'Save record' }).click()
  await expect(dialog).toBeHidden()
  const record = backend.stateOf(aiData).datasets[0]?.records.find(({ id }) => id === 'suppliers-4')
  expect(record?.payload).toMatchObject({ name: 'Delta Dairy', rating: 1 })
})

test("saves a record without revisions after a colleague's change", async ({ page, backend }) => {
  backend.faults.respond('GET /v1/ai-data/datasets/:id/records/:record/revisions', { revisions: [] })
  await page.goto('/ai-data/dataset-suppliers')
  const row = page.getByRole('row', { name: /Mekong Dairy/, includeHidden: true })
  await row.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit record' })
  await dialog.getByLabel('Rating').fill('1')
  const headers = { Authorization: `Bearer ${backend.accounts.login('admin@example.com', 'demo').access_token}` }
  const data = { expected_revision: 1, payload: { name: 'Mekong Dairy', email: 'delta@example.com' } }
  await page.request.patch('/v1/ai-data/datasets/dataset-suppliers/records/suppliers-4', { headers, data })
  await expect(dialog.getByLabel('E-mail')).toHaveValue('delta@example.com')
  await dialog.getByRole('button', { name: 'Save record' }).click()
  await expect(dialog).toBeHidden()
  const record = backend.stateOf(aiData).datasets[0]?.records.find(({ id }) => id === 'suppliers-4')
  expect(record?.payload).toMatchObject({ email: 'delta@example.com', rating: 1 })
})

test('restores revisions of a record that no longer matches the filter', async ({ page, backend }) => {
  await page.goto('/ai-data/dataset-suppliers')
  await choose(page, 'Filter field', 'Rating')
  await page
    .getByRole('row', { name: /Mekong Dairy/ })
    .getByRole('button', { name: 'Edit' })
    .click()
  await page.getByRole('dialog').getByLabel('Rating').fill('1')
  await page.getByRole('button', { name: 'Save record' }).click()
  await page.getByPlaceholder('Filter value').fill('1')
  const row = page.getByRole('row', { name: /Mekong Dairy/, includeHidden: true })
  await expect(page.getByRole('row', { name: /Highland/ })).toHaveCount(0)
  await row.getByRole('button', { name: 'History' }).click()
  const history = page.getByRole('dialog', { name: 'Record revisions' })
  for (const position of ['last', 'first'] as const) {
    await history.getByRole('listitem')[position]().getByRole('button', { name: 'Restore revision' }).click()
    await expect(history.getByRole('heading', { name: `Revision ${position === 'last' ? 3 : 4}` })).toBeVisible()
  }
  expect(
    backend.faults.requests('POST /v1/ai-data/datasets/:id/records/:record/revisions/:revision/restore'),
  ).toHaveLength(2)
})

test('creates a dataset with its schema, and keeps unsaved limits while another dataset is opened', async ({
  page,
  backend,
}) => {
  await page.goto('/ai-data')
  await page.getByRole('button', { name: 'New dataset' }).click()
  const createDialog = page.getByRole('dialog', { name: 'Create dataset' })
  await createDialog.getByLabel('Name').fill('Sales 2027')
  await expect(createDialog.getByLabel('Slug')).toHaveValue('sales-2027')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'New dataset' }).click()
  await createDialog.getByRole('button', { name: 'Create dataset' }).click()
  await expect(createDialog).toBeHidden()
  await page.getByRole('button', { name: /^Sales 2027/ }).click()
  await expect(page).toHaveURL(/\/ai-data\/[\w-]+$/)

  // Records can't be created before there is a field.
  const newRecord = page.getByRole('button', { name: 'New record' })
  await expect(newRecord).toBeDisabled()
  await expect(page.getByText('No fields yet')).toBeVisible()
  await page.getByRole('button', { name: 'Add field' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill('Shop')
  await page.getByRole('button', { name: 'Save field' }).click()
  await expect(newRecord).toBeEnabled()

  await openTab(page, 'Schema')
  await page.getByRole('button', { name: 'Add field' }).click()
  const field = page.getByRole('dialog', { name: 'Add field' })
  await field.getByLabel('Name').fill('Order kind')
  await choose(page, 'Type', 'Enum')
  await field.getByLabel('Enum options').fill('shop, web,, ')
  await field.getByRole('button', { name: 'Save field' }).click()
  await expect(field).toBeHidden()
  await expect(page.getByText('Options: shop, web')).toBeVisible()
  await expect(page.getByText('order_kind')).toBeVisible()
  await openTab(page, 'History')
  await expect(page.getByText('Added the field Order kind')).toBeVisible()

  await openTab(page, 'Settings')
  await page.getByLabel('Max datasets per team').fill('5')
  await page.getByRole('button', { name: /^Suppliers/ }).click()
  await expect(page.getByRole('heading', { name: 'Suppliers' })).toBeVisible()
  backend.send('ai_data.updated', {})
  await expect(page.getByLabel('Max datasets per team')).toHaveValue('5')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Save settings' }).click()
  await expect(page.getByText('Usage exceeds current quota')).toBeVisible()
  await expect(page.getByText('Over quota: Yes')).toBeVisible()
  await page.getByRole('button', { name: 'Reset to defaults' }).click()
  await expect(page.getByLabel('Max datasets per team')).toHaveValue('100')
})

test('imports a file as a dataset, and lists the rows that failed', async ({ page, backend }) => {
  await page.goto('/ai-data')
  await openTab(page, 'Import')
  const buffer = Buffer.from('Name,Stock left\nBeans,12\nMilk,a lot\nCups,400\nTea,35,000\n')
  await page.locator('input[type=file]').setInputFiles({ name: 'Stock 2027.csv', mimeType: 'text/csv', buffer })
  await page.getByRole('button', { name: 'Preview import' }).click()
  await expect(page.getByText('Preview is ready')).toBeVisible()
  await page.getByRole('button', { name: 'Rerun proposal' }).click()
  await expect(page.getByText('Schema proposal rerun requested')).toBeVisible()
  // The schema proposal belonged to the previous operation, so the next request must not contain it.
  await page.getByRole('button', { name: 'Preview import' }).click()
  await expect(page.getByText('Preview is ready')).toBeVisible()
  await page.getByRole('button', { name: 'Confirm import' }).click()
  await expect(page.getByText('stock_left: This is no number')).toBeVisible({ timeout: 10_000 })
  await expect(page.getByText('The row has more values than there are titles')).toBeVisible()
  await page.getByRole('button', { name: 'Remove' }).click()
  await expect(page.getByText('Preview is ready')).toBeHidden()
  await expect(page.getByRole('button', { name: 'Confirm import' })).toBeDisabled()
  const [confirmed] = backend.faults.requests('POST /v1/ai-data/import/:id/confirm')
  expect(confirmed?.params).toMatchObject({ target_mode: 'create', import_mode: 'insert' })
  expect(confirmed?.params).not.toHaveProperty('proposal')
  await expectAccessible(page)

  await page.getByRole('button', { name: /^Stock 2027/ }).click()
  await openTab(page, 'Data')
  await expect(page.getByRole('row', { name: /Cups 400/ })).toBeVisible()
})

test('an import keeps codes and ambiguous numbers as text, and restores exported data unchanged', async ({
  page,
  backend,
}) => {
  backend.stateOf(aiDataImport).stepMs = 50
  const { datasets } = backend.stateOf(aiData)
  const [suppliers] = datasets
  Object.assign(suppliers?.records[0]?.payload ?? {}, { bank_account: '0012', rating: 1.125, terms: '7', kind: 'Tea' })
  Object.assign(suppliers?.records[1]?.payload ?? {}, { name: '84', since: null, delivers_weekends: null, terms: null })
  Object.assign(suppliers?.records[2] ?? {}, {
    payload: Object.fromEntries((suppliers?.fields ?? []).map(({ key }) => [key, null])),
  })
  await page.goto('/ai-data/dataset-suppliers')
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export CSV' }).click()
  const exported = await (await saving).path()
  await openTab(page, 'Import')
  const importFile = async (name: string, buffer: Buffer) => {
    await page.locator('input[type=file]').setInputFiles({ name, mimeType: 'text/csv', buffer })
    await page.getByRole('button', { name: 'Preview import' }).click()
    await page.getByRole('button', { name: 'Confirm import' }).click()
    await expect(page.getByText(/^(completed|partial)$/).first()).toBeVisible()
    await page.getByRole('button', { name: 'Remove' }).click()
    return datasets[0]?.records.map(({ payload }) => payload)
  }
  expect(await importFile('suppliers.csv', await readFile(exported))).toEqual(
    suppliers?.records.toSpliced(2, 1).map(({ payload: { fax, ...payload } }) => payload),
  )
  await expect(page.getByText('The row is empty')).toBeVisible()
  // Otherwise the record couldn't be saved again.
  expect(datasets[0]?.fields.find(({ key }) => key === 'kind')?.options).toContain('Tea')
  const rows = [
    'Mã,Tên,Tồn,Phone,Price',
    '007,Phin,12,+84901234567,35.000',
    '12,Cup,0,0901234567,500',
    '13,Lid,1.5,,12.5',
  ]
  expect(await importFile('kho.csv', Buffer.from(rows.join('\n')))).toEqual([
    { m_: '007', t_n: 'Phin', t_n_2: 12, phone: '+84901234567', price: '35.000' },
    { m_: '12', t_n: 'Cup', t_n_2: 0, phone: '0901234567', price: '500' },
    { m_: '13', t_n: 'Lid', t_n_2: 1.5, phone: null, price: '12.5' },
  ])
  const notes = [{ note: 'Sen; nhài; cúc' }, { note: 'Thơm; mát; rẻ' }]
  expect(await importFile('notes.csv', Buffer.from('note\nSen; nhài; cúc\nThơm; mát; rẻ'))).toEqual(notes)
  // A file with the same column titles may still need other types.
  await importFile('monday.csv', Buffer.from('phone,price,paid\n84901234567,500,true'))
  expect(await importFile('tuesday.csv', Buffer.from('phone,price,paid\n0901234567,35.000,TRUE\n,"12,5",no'))).toEqual([
    { phone: '0901234567', price: '35.000', paid: 'TRUE' },
    { phone: null, price: '12,5', paid: 'no' },
  ])
})

test('lists the rows that failed even without an event', async ({ page, backend }) => {
  const { faults } = backend
  const errors = 'GET /v1/ai-data/import/:id/errors'
  const importStatus = (status: string, failed_rows: number) => ({
    operation: { status },
    sheets: [{ id: 'sheet', sheet_name: 'Stock', status, failed_rows }],
  })
  faults.respond('GET /v1/ai-data/import/:id', importStatus('partial', 1))
  faults.respond('GET /v1/ai-data/import/:id', importStatus('running', 0), { times: 1 })
  faults.respond(errors, { errors: [{ id: 'error', row_number: 3, message: 'This is no number' }] })
  faults.respond(errors, { errors: null }, { times: 1 })
  await page.goto('/ai-data')
  await openTab(page, 'Import')
  const buffer = Buffer.from('Name\nBeans\n')
  await page.locator('input[type=file]').setInputFiles({ name: 'stock.csv', mimeType: 'text/csv', buffer })
  await page.getByRole('button', { name: 'Preview import' }).click()
  await expect(page.getByText('running').first()).toBeVisible()
  await expect(page.getByText('This is no number')).toBeVisible()
})

test.describe(() => {
  test.use({ signedInAs: 'viewer' })
  test('a viewer can read and export, and sees why an export failed', async ({ page, backend }) => {
    await page.goto('/ai-data/dataset-deliveries')
    await expect(page.getByRole('row', { name: /DN-4200/ })).toBeVisible()
    await expect(page.getByRole('button', { name: 'New record' })).toBeDisabled()
    await expect(page.getByRole('button', { name: 'New dataset' })).toBeDisabled()
    await expect(page.getByRole('tab', { name: 'Settings' })).toHaveCount(0)
    // Another part of the server creates the files. Its errors are plain text.
    const reject = () => new Response('An export may hold 500 rows', { status: 413 })
    backend.faults.respond('POST /v1/ai-data/datasets/:id/export.csv', reject, { times: 1 })
    await page.getByRole('button', { name: 'Export CSV' }).click()
    await expect(page.getByText('Failed to export records')).toBeVisible()
    await expect(page.getByText('An export may hold 500 rows')).toBeVisible()
  })
})
