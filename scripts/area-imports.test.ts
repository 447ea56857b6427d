import { expect, test } from 'vitest'
import { dashboardImports, findImportCycle, importedNames } from './area-imports'

const imports = dashboardImports()

test('there are no import cycles between areas and their subjects', () => {
  expect(imports.length).toBeGreaterThan(1000)
  const cycle = findImportCycle(imports)?.map(({ from, to }) => `${from} imports ${to}`)
  expect(cycle, 'Move the shared code to where both may import it, or let the upper area pass it in').toBeUndefined()
})

test.each([
  ['connection', 'session'],
  ['ui', 'hooks'],
])('within the foundation, %s imports %s and not the other way round', (upper, lower) => {
  const importsBetween = (one: string, other: string) =>
    imports.filter(({ from, to }) => from.startsWith(`foundation/${one}/`) && to.startsWith(`foundation/${other}/`))
  expect(importsBetween(upper, lower).length).toBeGreaterThan(0)
  expect(importsBetween(lower, upper)).toEqual([])
})

test('only tests import the test helpers', () => {
  const isForTests = (file: string) => file.startsWith('foundation/testing/')
  const users = imports.filter(({ from, to }) => isForTests(to) && !isForTests(from)).map(({ from }) => from)
  expect(users.length).toBeGreaterThan(10)
  expect(users.filter((file) => !/\.test\.tsx?$/.test(file))).toEqual([])
})

test('reports the files of an import cycle', () => {
  const chain = [
    { from: 'chat/page.tsx', to: 'agents/agent.ts' },
    { from: 'agents/agent.ts', to: 'inbox/care/care.ts' },
    { from: 'inbox/care/care.ts', to: 'inbox/contacts/contact.ts' },
  ]
  const back = { from: 'inbox/contacts/list/row.tsx', to: 'agents/names.ts' }
  expect(findImportCycle(chain)).toBeUndefined()
  expect(findImportCycle([...chain, back])).toEqual([...chain.slice(1), back])
})

test('type imports, re-exports and dynamic imports count as imports', () => {
  const code = `// import('./comment')
    import type { A } from '@/a'
    import { useState } from 'react'
    export { b } from './b'
    const c = () => import('./c')`
  expect(importedNames(code)).toEqual(['@/a', './b', './c'])
})
