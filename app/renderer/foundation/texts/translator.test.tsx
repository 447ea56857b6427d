import { beforeAll, expect, test } from 'vitest'
import { readAllTexts } from './read-texts'
import { dictionary, translator, translatorReady } from './translator'

beforeAll(async () => {
  await translatorReady
  dictionary.add('en', {
    sample: {
      title: 'Orders',
      'top.level': 'A whole path as one name',
      columns: { name: 'Name', 'expiry.date': 'Expires' },
      event: { 'execution.task.created': 'Created' },
      rows_one: '{{count}} row',
      rows_other: '{{count}} rows',
      found: '{{count}} found',
      greeting: 'Hello {{name}}',
      template: 'Use {{.Event}} and {{commenter_name}}, {{name}}',
      product: 'Welcome to {{brand}}',
    },
  })
})

test.each([
  ['sample:title', {}, 'Orders'],
  ['sample:columns.name', {}, 'Name'],
  ['sample:top.level', {}, 'A whole path as one name'],
  ['sample:columns.expiry.date', {}, 'Expires'],
  ['sample:event.execution.task.created', {}, 'Created'],
  ['sample:rows', { count: 1 }, '1 row'],
  ['sample:rows', { count: 0 }, '0 rows'],
  ['sample:found', { count: 1 }, '1 found'],
  ['sample:found', { count: 122_000 }, '122,000 found'],
  ['sample:greeting', { name: '<b>$1 & {{title}} $t(title)</b>' }, 'Hello <b>$1 & {{title}} $t(title)</b>'],
  ['sample:greeting', { name: undefined }, 'Hello '],
  ['sample:template', { name: 'Lan' }, 'Use {{.Event}} and {{commenter_name}}, Lan'],
  ['sample:product', {}, 'Welcome to Tavelmir'],
  ['sample:status.odd', { defaultValue: 'odd' }, 'odd'],
  ['sample:status.odd', {}, 'status.odd'],
  ['save', {}, 'Save'],
])('the text of %s with %o is "%s"', (key, values, text) => {
  expect(dictionary.t(key, values)).toBe(text)
})

test('every namespace has a Vietnamese file', async () => {
  expect(Object.keys(await readAllTexts('vi'))).toEqual(Object.keys(await readAllTexts('en')))
})

test('changeLanguage loads the texts, stores the choice and updates the page’s `lang`', async () => {
  await translator.changeLanguage('vi')
  expect(translator.t('common:save')).toBe('Lưu')
  expect(translator.tOr('common:status.odd', 'odd')).toBe('odd')
  expect(translator.exists('common:save')).toBe(true)
  expect(translator.exists('common:status.odd')).toBe(false)
  expect(localStorage.getItem('tavelmir:language')).toBe('vi')
  expect(document.documentElement.lang).toBe('vi')
  dictionary.add('vi', { sample: { found: '{{count}} mục' } })
  expect(dictionary.t('sample:found', { count: 122_000 })).toBe('122.000 mục')
  expect(dictionary.t('sample:found', { count: 1.5 })).toBe('1,5 mục')
  await translator.changeLanguage('en')
  expect(translator.t('common:save')).toBe('Save')
})
