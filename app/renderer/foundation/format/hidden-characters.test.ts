import { expect, test } from 'vitest'
import { findHiddenCharacters } from './hidden-characters'

/** "a[direction 202E]b" */
const shown = (text: string) =>
  findHiddenCharacters(text)
    .map((part) =>
      part.hidden ? `[${part.hidden} ${part.text.codePointAt(0)?.toString(16).toUpperCase()}]` : part.text,
    )
    .join('')

test.each([
  ['echo \u202Efr- mr\u202C', 'echo [direction 202E]fr- mr[direction 202C]'],
  [
    '\u061Ca\u200Eb\u200Fc\u2066d\u2069',
    '[direction 61C]a[direction 200E]b[direction 200F]c[direction 2066]d[direction 2069]',
  ],
  ['r\u200Bm\u200D \u00ADx\uFEFF', 'r[invisible 200B]m[invisible 200D] [invisible AD]x[invisible FEFF]'],
  ['ls\r\x1B[8mrm\0\x85', 'ls[control D][control 1B][8mrm[control 0][control 85]'],
  ['rm\u00A0-rf\u3000/\u2028x\u2800', 'rm[blank A0]-rf[blank 3000]/[blank 2028]x[blank 2800]'],
  ['a\u{E0072}\u{E006D}\u3164\uFE0F', 'a[invisible E0072][invisible E006D][invisible 3164][invisible FE0F]'],
  ['👩\u200Drm 👩\u200D\u200D💻', '👩[invisible 200D]rm 👩[invisible 200D][invisible 200D]💻'],
])('finds the hidden characters in %j', (text, parts) => {
  expect(shown(text)).toBe(parts)
})

test.each([
  'psql -c "SELECT 1"\n\t| less',
  'Gửi báo cáo Tết cho chị Hạnh'.normalize('NFD'),
  'مرحبا שלום ไทย 日本',
  '👩‍💻 👨‍👩‍👧‍👦 ❤️ 1️⃣ 🏴󠁧󠁢󠁥󠁮󠁧󠁿 👍🏽 🇻🇳',
  '',
])('finds no hidden characters in %j', (text) => {
  expect(shown(text)).toBe(text)
})
