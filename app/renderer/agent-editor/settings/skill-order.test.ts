import { expect, test } from 'vitest'
import { shownSkills } from './skill-order'

const skill = (name: string, more: object = {}) => ({
  id: name,
  name,
  slug: `${name}-slug`,
  visibility: 'public',
  is_system: false,
  granted: false,
  ...more,
})
const SKILLS = [
  skill('granted', { granted: true, description: 'Knows Milk' }),
  skill('own', { granted: true, is_system: true }),
  skill('system', { is_system: true }),
  skill('free'),
  skill('spare'),
  skill('just given', { granted: true }),
]

test.each([
  ['', ['free', 'spare', 'just given', 'system', 'granted', 'own']],
  ['MILK', ['granted']],
  ['e-SLUG', ['free', 'spare']],
  ['nothing', []],
])('the filter "%s" finds %s', (filter, names) => {
  expect(shownSkills(SKILLS, filter, new Set(['granted', 'own'])).map(({ name }) => name)).toEqual(names)
})
