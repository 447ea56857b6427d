import { expect, it } from 'vitest'
import { contrastInk, isBrandColor } from './brand-color'

it('writes dark on light colours and white on dark ones', () => {
  expect(['#b3b3b3', '#B2B2B2', '#2457b8'].map(contrastInk)).toEqual(['#0f172a', '#ffffff', '#ffffff'])
})

it('takes colours of six digits only', () => {
  expect(['#0F6b4f', '#fff', 'green', '#0f6b4f80', undefined].map(isBrandColor)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ])
})
