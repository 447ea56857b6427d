import { resolve } from 'node:path'
import { expect, test } from 'vitest'
import { nameFiles } from './screen-list.ts'

test.each(['./list/agents-page', '@/agents/list/agents-page'])('a screen may import its page as %s', (name) => {
  const code = nameFiles(
    `lazyWithReload(() => import('${name}'), 'AgentsPage')`,
    resolve('app/renderer/agents/screens.ts'),
  )
  expect(code).toContain(JSON.stringify(resolve('app/renderer/agents/list/agents-page.tsx')))
})
