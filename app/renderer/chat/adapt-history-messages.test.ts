import { describe, expect, it, vi } from 'vitest'
import { adaptHistoryMessages, adaptMediaRef, stripMediaTags } from './adapt-history-messages'
import type { ChatHistoryMessage, MediaRef } from './chat-message'

const call = (id: string, name = 'read_file') => ({ id, name, arguments: { path: 'a.md' } })

describe('tool results', () => {
  it('are merged into their calls in any order; the later of two results wins', () => {
    const adapted = adaptHistoryMessages([
      { role: 'tool', tool_call_id: 'one', content: 'too early' },
      { role: 'assistant', content: 'Let me look.', tool_calls: [call('one'), call('two'), call('three')] },
      { role: 'tool', tool_call_id: 'two', content: 'no such file', is_error: true },
      { role: 'tool', tool_call_id: 'one', content: 'the text' },
    ])
    expect(adapted).toHaveLength(1)
    expect(adapted[0]?.toolDetails).toMatchObject([
      {
        toolCallId: 'one',
        phase: 'completed',
        result: 'the text',
        errorContent: undefined,
        arguments: { path: 'a.md' },
      },
      { toolCallId: 'two', phase: 'error', result: 'no such file', errorContent: 'no such file' },
      { toolCallId: 'three', phase: 'calling', result: undefined },
    ])
  })

  it.each<[Partial<ChatHistoryMessage>, string, string, string]>([
    [{ content: 'web_search failed: no answer', is_error: true }, 'web_search', 'error', 'orphan-tool-0'],
    [{ content: 'mcp__files__list: 3 files' }, 'mcp__files__list', 'completed', 'orphan-tool-0'],
    [{ content: 'Media: a.png' }, 'tool', 'completed', 'orphan-tool-0'],
    [{ content: '' }, 'tool', 'completed', 'orphan-tool-0'],
    [{ content: 'x: y', name: ' shell ', tool_call_id: 'gone' }, 'shell', 'completed', 'gone'],
  ])('become messages of their own if their call is missing: %j', (message, name, phase, toolCallId) => {
    const [adapted] = adaptHistoryMessages([{ role: 'tool', content: '', ...message }])
    expect(adapted).toMatchObject({ role: 'assistant', content: '', toolDetails: [{ name, phase, toolCallId }] })
  })
})

it('gives messages without a date increasing times, and those with an invalid date NaN', () => {
  vi.useFakeTimers({ now: 1_000_000 })
  const adapted = adaptHistoryMessages([
    { role: 'user', content: '', created_at: '2026-03-01T08:00:00Z' },
    { role: 'user', content: '', created_at: 'yesterday' },
    { role: 'user', content: '' },
    { role: 'user', content: '' },
  ])
  expect(adapted.map((message) => message.timestamp)).toEqual([Date.UTC(2026, 2, 1, 8), Number.NaN, 998_000, 999_000])
  vi.useRealTimers()
})

it.each([
  ['one <media:image id=4 name="a>\n\n\n\ntwo', 'one \n\ntwo'],
  ['<media:voice>', ''],
  ['<media:images> stays', '<media:images> stays'],
])('removes media tags from %j', (text, shown) => {
  expect(stripMediaTags(text)).toBe(shown)
})

it('removes the machine-readable result of an execution step from its last marker on', () => {
  const [adapted] = adaptHistoryMessages([
    { role: 'assistant', content: 'a EXECUTION_STEP_RESULT: b EXECUTION_STEP_RESULT: {}' },
  ])
  expect(adapted?.content).toBe('a EXECUTION_STEP_RESULT: b')
})

it('distinguishes the reasoning of execution steps from their tool calls', () => {
  const step = { visibility: 'execution_activity', execution_step_key: 'k', execution_step_title: 'Costs' }
  const [reasoning, tool] = adaptHistoryMessages([
    { role: 'assistant', content: 'Hm.', ...step },
    { role: 'assistant', content: '', tool_calls: [call('one')], ...step },
  ])
  const activity = { executionActivityStepKey: 'k', executionActivityStepTitle: 'Costs' }
  expect(reasoning).toMatchObject({
    ...activity,
    executionActivityKind: 'reasoning',
    isNotification: true,
    notificationType: 'execution-activity',
  })
  expect(tool).toMatchObject({ ...activity, executionActivityKind: 'tool' })
  expect(tool?.isNotification).toBeUndefined()
})

it('normalizes mentions and drops empty ones', () => {
  const [adapted] = adaptHistoryMessages([
    {
      role: 'user',
      content: 'see',
      mentions: [
        { path: ' docs/a.md ' },
        { id: '', path: ' ' },
        { id: '7', label: 'Plan', source: 'vault', kind: 'folder' },
      ],
    },
  ])
  expect(adapted?.mentions).toEqual([
    { id: 'docs/a.md', path: 'docs/a.md', label: 'docs/a.md', source: 'workspace', kind: 'file' },
    { id: '7', path: '7', label: 'Plan', source: 'vault', kind: 'folder' },
  ])
})

it('shows generated media as a tool call after the others', () => {
  const [adapted] = adaptHistoryMessages([
    {
      role: 'assistant',
      content: '',
      created_at: '1970-01-01T00:00:05Z',
      tool_calls: [call('one')],
      generated_media: [
        { kind: 'image', media_ref_ids: ['a', '', 'b'] },
        { id: 'x', status: 'error', prompt: ' cat ' },
      ],
    },
  ])
  expect(adapted?.toolDetails?.slice(1)).toMatchObject([
    {
      toolCallId: 'generated-media-5000',
      name: 'image_generation',
      result: 'Generated 2 image artifacts.',
      arguments: { media_ref_ids: ['a', 'b'] },
      phase: 'completed',
    },
    { toolCallId: 'x', result: 'Generated 1 media artifact.', arguments: { prompt: 'cat' }, phase: 'error' },
  ])
})

describe('media', () => {
  const available: MediaRef = {
    id: '0b6f1a52-1111-4222-8333-444455556666',
    status: 'available',
    view_url: ' /v1/media/proxy/1?ft=abc ',
    download_url: '/v1/media/proxy/1?download=true&ft=abc',
  }

  it('is available with two signed URLs of the backend', () => {
    expect(adaptMediaRef(available)).toMatchObject({
      status: 'available',
      path: '/v1/media/proxy/1?ft=abc',
      viewUrl: '/v1/media/proxy/1?ft=abc',
      kind: 'document',
    })
  })

  it.each<Partial<MediaRef>>([
    { status: 'expired' },
    { download_url: undefined },
    { view_url: '/v1/media/proxy/1?ft=' },
    { view_url: 'https://elsewhere.example/v1/media/proxy/1?ft=abc' },
    { view_url: '//elsewhere.example/v1/files/1?ft=abc' },
    { view_url: 'javascript:alert(1)//v1/files/?ft=abc' },
  ])('is missing otherwise: %j', (fields) => {
    const item = adaptMediaRef({ ...available, ...fields })
    expect(item).toMatchObject({ status: 'missing', path: '' })
    expect(item).not.toHaveProperty('viewUrl')
    expect(item).not.toHaveProperty('downloadUrl')
  })

  it.each<[Partial<MediaRef>, string]>([
    [{ file_name: '' }, ''],
    [{ view_url: '/v1/files/menu.png?ft=a' }, 'menu.png'],
    [{ view_url: '/v1/files/upload_12.png' }, 'file-0b6f1a52'],
    [{ view_url: `/v1/media/proxy/${available.id}?ft=a` }, 'file-0b6f1a52'],
    [{ id: '', view_url: undefined }, 'file'],
  ])('has a readable name: %j', (fields, name) => {
    expect(adaptMediaRef({ ...available, ...fields }).fileName).toBe(name)
  })
})
