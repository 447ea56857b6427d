import { basename } from 'node:path'
import { expect, test } from 'vitest'
import type { TextGroup } from '../app/renderer/foundation/texts/dictionary'
import { findUnused, readSource, unusedTexts } from './unused-texts'

const files = import.meta.glob<TextGroup>('../app/renderer/texts/*.en.ts', { import: 'default', eager: true })
const texts = Object.fromEntries(Object.entries(files).map(([file, group]) => [basename(file, '.en.ts'), group]))
const unused = unusedTexts(texts)

test('every text is used', () => {
  expect(Object.keys(texts).length).toBeGreaterThan(40)
  expect(unused, 'Remove them from both languages').toEqual([])
})

test('a key is used directly, by its plural or by a template with known words', () => {
  const orders = {
    title: 'Orders',
    rows_one: '{{count}} row',
    rows_other: '{{count}} rows',
    status: { open: 'Open', timed_out: 'Too late', lost: 'Lost' },
    gone: 'Gone',
  }
  const page = readSource(`
    const { t } = useTexts('orders')
    const all: 'open'[] = []
    return [t('title'), t('rows', { count }), t(\`status.\${value}\`)]`)
  const other = readSource(`useTexts('customers').t('gone')`)
  expect(findUnused({ orders }, [page, other])).toEqual(['orders:status.lost', 'orders:gone'])
  expect(findUnused({ orders }, [page, readSource(`translator.t('orders:gone')`)])).toEqual(['orders:status.lost'])
})
