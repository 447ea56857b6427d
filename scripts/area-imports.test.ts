import { expect, test } from 'vitest'
import { dashboardImports, findCircle, importedNames } from './area-imports'

const imports = dashboardImports()

test('areas and their subjects need each other in one direction only', () => {
  expect(imports.length).toBeGreaterThan(1000)
  const circle = findCircle(imports)?.map(({ from, to }) => `${from} needs ${to}`)
  expect(circle, 'Move what both need to where both find it, or let the upper area hand it in').toBeUndefined()
})

test.each([
  ['connection', 'session'],
  ['ui', 'hooks'],
])('within the foundation, %s stands on %s and not the other way round', (upper, lower) => {
  const needsOf = (one: string, other: string) =>
    imports.filter(({ from, to }) => from.startsWith(`foundation/${one}/`) && to.startsWith(`foundation/${other}/`))
  expect(needsOf(upper, lower).length).toBeGreaterThan(0)
  expect(needsOf(lower, upper)).toEqual([])
})

test('nothing that ships imports the helpers of tests', () => {
  const isForTests = (file: string) => file.startsWith('foundation/testing/')
  const users = imports.filter(({ from, to }) => isForTests(to) && !isForTests(from)).map(({ from }) => from)
  expect(users.length).toBeGreaterThan(10)
  expect(users.filter((file) => !/\.test\.tsx?$/.test(file))).toEqual([])
})

test('a circle is named with its files', () => {
  const chain = [
    { from: 'chat/page.tsx', to: 'agents/agent.ts' },
    { from: 'agents/agent.ts', to: 'inbox/care/care.ts' },
    { from: 'inbox/care/care.ts', to: 'inbox/contacts/contact.ts' },
  ]
  const back = { from: 'inbox/contacts/list/row.tsx', to: 'agents/names.ts' }
  expect(findCircle(chain)).toBeUndefined()
  expect(findCircle([...chain, back])).toEqual([...chain.slice(1), back])
})

test('types, exports and code that is loaded later are imports too', () => {
  const code = `// import('./comment')
    import type { A } from '@/a'
    import { useState } from 'react'
    export { b } from './b'
    const c = () => import('./c')`
  expect(importedNames(code)).toEqual(['@/a', './b', './c'])
})
