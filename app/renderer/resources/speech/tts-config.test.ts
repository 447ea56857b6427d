import { expect, test } from 'vitest'
import {
  connectionRequestOf,
  insertTagAtCaret,
  isParamVisible,
  TTS_CONFIG_DEFAULTS,
  type TtsParamSchema,
  withDefaults,
} from './tts-config'

test.each([
  ['one two', 3, 'one [laughs] two'],
  ['one', 0, '[laughs] one'],
  ['', 0, '[laughs]'],
  ['one ', 9, 'one [laughs]'],
  ['one\n', 4, 'one\n [laughs]'],
])('puts a tag into %j at %d', (text, position, result) => {
  expect(insertTagAtCaret(text, '[laughs]', position)).toBe(result)
})

test('a connection test omits a stored key, but sends empty texts', () => {
  const config = {
    ...TTS_CONFIG_DEFAULTS,
    elevenlabs: { api_key: '***', base_url: 'https://x', voice_id: '', voice: '' },
  }
  const request = connectionRequestOf(config, 'elevenlabs')
  expect(JSON.parse(JSON.stringify(request))).toEqual({ provider: 'elevenlabs', api_base: 'https://x', voice_id: '' })
})

test('compares the values that a parameter depends on as text', () => {
  const schema = { depends_on: [{ field: 'rate', value: 1 }] } as TtsParamSchema
  expect([
    isParamVisible(schema, { rate: '1' }),
    isParamVisible(schema, {}),
    isParamVisible({ ...schema, depends_on: [] }, {}),
    isParamVisible(schema, withDefaults([{ key: 'rate', type: 'number', label: '', default: 1 }], {})),
  ]).toEqual([true, false, true, true])
})
