import { expect, test } from 'vitest'
import { groupDeps, missingDepsOf, summarizeDeps } from './missing-deps'

test('groups missing dependencies by package manager, without duplicates', () => {
  const deps = missingDepsOf([
    { name: 'a', missing_deps: ['ffmpeg', 'pip:pandas', 'npm:sharp', 'gem:rake'] },
    { name: 'b', missing_deps: null },
    { name: 'c', missing_deps: ['pip:pandas', 'pip:numpy'] },
  ])
  expect(groupDeps(deps)).toEqual([
    { kind: 'system', deps: ['ffmpeg'] },
    { kind: 'python', deps: ['pip:pandas', 'pip:numpy'] },
    { kind: 'node', deps: ['npm:sharp'] },
  ])
  expect(summarizeDeps(deps)).toBe('ffmpeg, pandas, sharp, +2')
  expect(summarizeDeps(['gem:rake', 'npm:x'])).toBe('gem:rake, x')
})
