import { expect, it } from 'vitest'
import { contrastInk, isBrandColor } from './brand-color'

it('uses dark text on light colours and white text on dark ones', () => {
  expect(['#b3b3b3', '#B2B2B2', '#2457b8'].map(contrastInk)).toEqual(['#0f172a', '#ffffff', '#ffffff'])
})

it('accepts only colours with six digits', () => {
  expect(['#0F6b4f', '#fff', 'green', '#0f6b4f80', undefined].map(isBrandColor)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ])
})
