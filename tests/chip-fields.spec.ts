import type { Page } from '@playwright/test'
import { channelPath } from '../app/renderer/foundation/routes'
import { agents } from '../backend/areas/agents'
import { channels } from '../backend/areas/channels'
import { skills } from '../backend/areas/skills'
import type { LocalBackend } from '../backend/server'
import { expect, test } from './app'
import { hasLeaveWarning } from './forms/form'

const NOT_ADDED = /isn't on the list yet/

async function openSkill(page: Page, backend: LocalBackend) {
  for (const skill of backend.stateOf(skills).skills) skill.tags = []
  await page.goto('/skills')
  await page.getByRole('tab', { name: /^Custom/ }).click()
  await page.getByRole('button', { name: 'Edit' }).first().click()
  const dialog = page.getByRole('dialog', { name: 'Edit Skill' })
  return { dialog, tags: dialog.getByLabel('Tags'), save: dialog.getByRole('button', { name: 'Save', exact: true }) }
}

async function openTools(page: Page) {
  await page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1'))
  await page.goto('/agents/agent-orders')
  const tools = page.getByRole('region', { name: 'Tool Permissions', exact: true })
  await tools.getByText('Advanced Technical Settings').click()
  return { tools, allow: tools.getByLabel('Explicit Allow'), save: page.getByRole('button', { name: 'Save Changes' }) }
}

test('a typed tag is saved whole by the first click', async ({ page, backend }) => {
  const { dialog, tags, save } = await openSkill(page, backend)
  await tags.pressSequentially('Coffee')
  await save.click()
  await expect(dialog).toBeHidden()
  expect(backend.faults.requests('PUT /v1/skills/:id').map(({ params }) => params.tags)).toEqual([['coffee']])
})

test('a tag that is typed during a save keeps the form open for the next one', async ({ page, backend }) => {
  const { dialog, tags, save } = await openSkill(page, backend)
  await tags.pressSequentially('hot,')
  const release = backend.faults.hold('PUT /v1/skills/:id')
  await save.click()
  await tags.pressSequentially('milk')
  await release()
  await expect(dialog.getByText("isn't saved yet")).toBeVisible()
  await expect(tags).toHaveValue('milk')
  await save.click()
  await expect(dialog).toBeHidden()
  const saved = backend.faults.requests('PUT /v1/skills/:id').map(({ params }) => params.tags)
  expect(saved).toEqual([['hot'], ['hot', 'milk']])
})

test('holding Backspace clears the typed text, but not the tags before it', async ({ page, backend }) => {
  const { dialog, tags } = await openSkill(page, backend)
  await tags.pressSequentially('hot,ab')
  for (const _ of 'held') await page.keyboard.down('Backspace')
  await page.keyboard.up('Backspace')
  await expect(tags).toHaveValue('')
  const removals = dialog.getByRole('button', { name: /^Remove: / })
  await expect(removals).toHaveCount(1)
  await page.keyboard.press('Backspace')
  await expect(removals).toHaveCount(0)
})

test('searching for a tool changes nothing until it is chosen', async ({ page, backend }) => {
  const { allow, save } = await openTools(page)
  const agent = backend.stateOf(agents).agents.find(({ id }) => id === 'agent-orders')
  const before = structuredClone(agent?.tools_config)

  await allow.pressSequentially('send mail')
  await expect.poll(() => hasLeaveWarning(page)).toBe(true)
  await save.click()
  await expect(allow).toBeFocused()
  await expect(allow).toHaveAccessibleDescription(NOT_ADDED)
  expect(backend.faults.requests('PUT /v1/agents/:id')).toEqual([])

  for (const _ of 'send mail') await page.keyboard.press('Backspace')
  await expect(allow).not.toHaveAccessibleDescription(NOT_ADDED)
  await expect.poll(() => hasLeaveWarning(page)).toBe(false)
  await save.click()
  await expect(page.getByText('AI assistant updated')).toBeVisible()
  expect(agent?.tools_config).toEqual(before)

  // Enter closes the list of suggestions, which would cover the button.
  await allow.pressSequentially('my_tool')
  await page.keyboard.press('Enter')
  await expect(allow).toHaveAttribute('aria-expanded', 'false')
  await save.click()
  await expect.poll(() => agent?.tools_config?.allow).toEqual([...(before?.allow ?? []), 'my_tool'])
})

test("a search text in a removed field doesn't block saving", async ({ page, backend }) => {
  const { tools, allow, save } = await openTools(page)
  await allow.pressSequentially('mail')
  await tools.getByRole('switch').first().click()
  await expect(allow).toBeHidden()
  await save.click()
  await expect(page.getByText('AI assistant updated')).toBeVisible()
  await expect.poll(() => hasLeaveWarning(page)).toBe(false)
  expect(backend.faults.requests('PUT /v1/agents/:id')).toHaveLength(1)
})

test('typing and deleting a letter leaves an empty list unchanged', async ({ page, backend }) => {
  const club = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')
  if (club) club.instance.config = { allow_from: [] }
  await page.goto(`${channelPath('channel-lotus-club')}?advanced=1`)
  const people = page.getByLabel('Allowed Users')
  await people.pressSequentially('a')
  await expect.poll(() => hasLeaveWarning(page)).toBe(true)
  await page.keyboard.press('Backspace')
  await expect.poll(() => hasLeaveWarning(page)).toBe(false)
})
