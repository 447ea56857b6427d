import { beforeAll, describe, expect, test } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import {
  canRestart,
  getChannelStatusPresentation,
  getChannelStatusPriority,
  getFailureKindLabel,
  getRemediationAction,
  hasIssue,
  localizeChannelSummary,
  needsReauth,
  resolveChannelStatus,
} from './channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from './channel-instance'
import { getChannelName } from './channel-name'
import { getChannelTypeInfo, getChannelTypeName } from './channel-types'
import { resolveIntegrationBrand } from './integration-brands'

beforeAll(() => translator.load())

const { t } = translator

const telegram: ChannelInstance = {
  id: 'c1',
  name: 'club',
  display_name: 'Lotus Club',
  channel_type: 'telegram',
  purpose: 'customer',
  agent_id: 'a1',
  enabled: true,
  is_default: false,
  has_credentials: true,
}

test.each<[ChannelRuntimeStatus | undefined, boolean, string, number]>([
  [{ state: 'failed' }, false, 'Disabled', 0],
  [{ state: 'healthy' }, false, 'Disabled', 0],
  [undefined, true, 'Checking', 0],
  [{ state: 'healthy' }, true, 'Running', 0],
  [{ state: 'degraded', running: true }, true, 'Degraded', 4],
  [{ state: 'starting' }, true, 'Starting', 3],
  [{ state: 'registered' }, true, 'Configured', 2],
  [{ state: 'failed' }, true, 'Failed', 5],
  [{ state: 'stopped' }, true, 'Stopped', 1],
  [{ state: 'pending', running: true }, true, 'Running', 0],
  [{ state: 'pending' }, true, 'Stopped', 1],
])('a channel with status %o and enabled %s is shown as "%s"', (status, enabled, label, priority) => {
  const look = getChannelStatusPresentation(status, enabled, t)
  expect(look).toMatchObject({ label, priority, attention: priority > 0 })
  expect(getChannelStatusPriority(status, enabled)).toBe(priority)
})

describe('a channel without credentials', () => {
  test.each([
    ['telegram', 'Config', 'Open credentials'],
    ['zalo_personal', 'Auth', 'Re-auth'],
  ])('%s: counts as failed if no status is reported', (channel_type, kind, button) => {
    const status = resolveChannelStatus(undefined, { ...telegram, channel_type, has_credentials: false })
    expect(status?.state).toBe('failed')
    expect(getFailureKindLabel(status?.failure_kind, t)).toBe(kind)
    expect(getRemediationAction(status, channel_type === 'zalo_personal', t)?.label).toBe(button)
  })

  test('uses the reported status if there is one, and has none if it is disabled', () => {
    const reported = { state: 'healthy' }
    expect(resolveChannelStatus(reported, { ...telegram, has_credentials: false })).toBe(reported)
    expect(resolveChannelStatus(undefined, { ...telegram, has_credentials: false, enabled: false })).toBeUndefined()
  })
})

test('links to the credentials if a type has no sign-in dialog', () => {
  const status = { remediation: { target: 'reauth', headline: 'Sign in' } }
  expect(getRemediationAction(status, false, t)).toMatchObject({ target: 'credentials', label: 'Open credentials' })
  expect(getRemediationAction({ remediation: {} }, true, t)).toMatchObject({
    target: 'details',
    label: 'Inspect issue',
  })
  expect(getRemediationAction({}, true, t)).toBeUndefined()
})

test.each([
  ['', 'healthy', 'Ready to receive & process messages'],
  ['', 'failed', ''],
  [' CONNECTED ', 'healthy', 'Connected & Stable'],
  ['Connected to page  Lotus Đà Lạt', 'healthy', 'Linked to Page Lotus Đà Lạt'],
  ['connected as lotus_bot', 'healthy', 'Active as bot lotus_bot'],
  ['Authentication required', 'failed', 'Account authentication required'],
  ['AUTHENTICATION REQUIRED', 'failed', 'AUTHENTICATION REQUIRED'],
  ['AUTHENTICATION FAILED', 'failed', 'Account authentication required'],
  ['Missing credentials', 'failed', 'Missing configuration credentials'],
  [' Out of quota', 'failed', ' Out of quota'],
])('the summary "%s" of a %s channel is shown as "%s"', (summary, state, text) => {
  expect(localizeChannelSummary(summary, state, t)).toBe(text)
})

test.each<[ChannelRuntimeStatus | undefined, boolean, boolean]>([
  [{ failure_kind: 'network', state: 'starting' }, true, false],
  [{ failure_kind: 'network', state: 'failed' }, true, true],
  [{ failure_kind: 'auth', state: 'failed', retryable: true }, true, false],
  [{ state: 'healthy', retryable: true }, true, true],
  [{ state: 'failed' }, false, false],
  [undefined, true, false],
])('a channel with status %o and enabled %s can be restarted: %s', (status, enabled, may) => {
  expect(canRestart(status, enabled)).toBe(may)
})

test.each([
  [{ first_failed_at: '0001-01-01T00:00:00Z', consecutive_failures: 0 }, false],
  [{ first_failed_at: '2025-03-04T08:00:00Z' }, true],
  [{ consecutive_failures: 1 }, true],
  [{ remediation: {} }, true],
])('a healthy channel with %o has an issue: %s', (status, has) => {
  expect(hasIssue({ state: 'healthy', ...status })).toBe(has)
})

test('asks for a new sign-in after an authentication failure or without credentials', () => {
  expect(needsReauth({ remediation: { code: 'reauth' } }, undefined)).toBe(true)
  expect(needsReauth({ failure_kind: 'auth' }, { ...telegram, enabled: false })).toBe(false)
  expect(needsReauth(undefined, { ...telegram, has_credentials: false })).toBe(true)
  expect(needsReauth({ state: 'healthy' }, telegram)).toBe(false)
})

test.each([
  [' Telegram ', { value: 'telegram', label: 'Telegram', brandSlug: 'telegram' }],
  ['WhatsApp', { value: 'whatsapp', label: 'WhatsApp', brandSlug: 'whatsapp' }],
  ['', { value: 'unknown', label: 'Channel', brandSlug: 'generic' }],
  [undefined, { value: 'unknown', label: 'Channel', brandSlug: 'generic' }],
])('finds the label and logo of the type "%s"', (type, info) => {
  expect(getChannelTypeInfo(type)).toEqual(info)
})

test('only API chat has a translated name', () => {
  expect(['api_chat', 'webchat', 'zalo_oa', 'Matrix'].map((type) => getChannelTypeName(type, t))).toEqual([
    'API Chat',
    'Website Chat',
    'Zalo OA',
    'Matrix',
  ])
})

test.each([
  ['Zalo OA', 'zalo_oa', '/integrations/brands/zalo_oa.svg'],
  ['zalo-official_account', 'zalo_oa', '/integrations/brands/zalo_oa.svg'],
  ['LARK', 'feishu', '/integrations/brands/feishu.svg'],
  ['tavelmir', 'tavelmir', '/tavelmir-icon.svg'],
  ['constructor', 'generic', undefined],
  ['  ', 'generic', undefined],
])('resolves the brand "%s" to %s', (slug, key, src) => {
  expect(resolveIntegrationBrand(slug)).toMatchObject({ key, ...(src && { src }) })
})

test.each([
  [{ display_name: 'fb118204' }, 'Lotus Đà Lạt'],
  [{ display_name: '118204' }, 'Lotus Đà Lạt'],
  [{ display_name: 'FB' }, 'Lotus Đà Lạt'],
  [{ display_name: 'club' }, 'Lotus Đà Lạt'],
  [{ display_name: 'Our page' }, 'Our page'],
  [{ display_name: '', channel_type: 'telegram' }, 'club'],
])('a page with %o is listed as "%s"', (fields, name) => {
  const page = { ...telegram, channel_type: 'facebook', ...fields }
  expect(getChannelName(page, { summary: 'Connected to page Lotus Đà Lạt' })).toBe(name)
  expect(getChannelName({ ...page, config: { page_name: 'Lotus Đà Lạt' } })).toBe(name)
})
