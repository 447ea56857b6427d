import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { expect, type Frame, type Page } from '@playwright/test'

const AXE = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')
// The rules whose result depends on the theme.
const COLOUR_RULES = ['color-contrast', 'link-in-text-block']

interface Finding {
  id: string
  impact: string
  nodes: { target: string[]; failureSummary: string }[]
}

/** Scans the page in its current state, in light and in dark, and fails on serious or critical findings. */
export async function expectAccessible(page: Page) {
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
    // The page changes its theme after a moment, and its colours in the next frame.
    await page.waitForFunction(
      (dark) => document.documentElement.classList.contains('dark') === dark,
      colorScheme === 'dark',
    )
    await page.evaluate(async () => {
      await new Promise(requestAnimationFrame)
      const changes = document.getAnimations().filter((one) => one instanceof CSSTransition)
      await Promise.allSettled(changes.map(({ finished }) => finished))
    })
    const findings = await seriousFindings(page, colorScheme === 'dark' ? COLOUR_RULES : undefined)
    expect(findings, `serious findings in ${colorScheme}`).toEqual([])
  }
}

/** Returns the serious and critical findings in a document. Checks all rules unless some are given. */
export async function seriousFindings(document: Page | Frame, rules?: string[]): Promise<string[]> {
  // Evaluated from outside the page, where its content security policy doesn't apply.
  if (!(await document.evaluate(() => 'axe' in window))) await document.evaluate(AXE)
  const findings = await document.evaluate(
    async (options) => {
      const { axe } = window as unknown as { axe: { run: (options: object) => Promise<{ violations: Finding[] }> } }
      return (await axe.run(options)).violations
    },
    { resultTypes: ['violations'], ...(rules && { runOnly: rules }) },
  )
  const serious = findings.filter(({ impact }) => impact === 'serious' || impact === 'critical')
  return serious.map(({ id, nodes }) => `${id}: ${nodes.map((node) => node.target.join(' ')).join(', ')}`)
}
