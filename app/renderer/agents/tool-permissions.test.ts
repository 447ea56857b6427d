import { describe, expect, it } from 'vitest'
import type { ToolsConfig } from './agent'
import {
  applyToolPreset,
  buildToolsConfig,
  deriveEnabledGroups,
  detectToolPreset,
  switchToolGroups,
  TOOL_PERMISSION_GROUPS,
  type ToolGroupId,
  type ToolPreset,
} from './tool-permissions'

const ALL = Object.keys(TOOL_PERMISSION_GROUPS) as ToolGroupId[]
const MEDIA = ['read_image', 'create_image', 'read_document', 'export_document', 'read_audio', 'create_audio', 'tts']
const cskh = applyToolPreset('cskh')

function without(...off: ToolGroupId[]) {
  return ALL.filter((id) => !off.includes(id))
}

function presetOf(config: ToolsConfig) {
  return detectToolPreset(deriveEnabledGroups(config), config)
}

describe('the groups and the preset of a configuration with', () => {
  it.each<[string, ToolsConfig, ToolGroupId[], ToolPreset]>([
    ['nothing set', {}, ALL, 'full'],
    ['a profile alone', { profile: 'minimal' }, ALL, 'full'],
    ['a group denied by its key', { deny: ['group:web'] }, without('web'), 'custom'],
    ['a group denied by one of its tools', { deny: ['cron'] }, without('automation'), 'custom'],
    ['a denied tool that belongs to no group', { deny: ['my_tool'] }, ALL, 'custom'],
    ['one tool allowed', { allow: ['web_search'] }, ['web', 'mcp'], 'custom'],
    [
      'allowed and denied tools',
      { allow: ['web_search', 'group:team'], deny: ['group:team'] },
      ['web', 'mcp'],
      'custom',
    ],
    ['the preset for customer care', cskh, ['cskh_basic', 'knowledge', 'product_catalog', 'media', 'memory'], 'cskh'],
    [
      'customer care and a repeated tool',
      { ...cskh, allow: [...(cskh.allow ?? []), 'wait'] },
      ['cskh_basic', 'knowledge', 'product_catalog', 'media', 'memory'],
      'custom',
    ],
    [
      'the preset for internal operations',
      applyToolPreset('ops'),
      without('messaging', 'cskh_basic', 'product_catalog', 'orders', 'skills', 'browser'),
      'ops',
    ],
  ])('%s', (_, config, groups, preset) => {
    expect([...deriveEnabledGroups(config)]).toEqual(groups)
    expect(presetOf(config)).toBe(preset)
  })
})

describe('after groups were switched', () => {
  it.each<[string, ToolsConfig, { on?: ToolGroupId[]; off?: ToolGroupId[] }, ToolsConfig]>([
    [
      'denies a dangerous group that was switched off',
      { profile: 'full' },
      { off: ['fs'] },
      {
        profile: 'full',
        allow: [
          'group:messaging',
          'group:customer_basic',
          'group:knowledge',
          'group:product_catalog',
          'group:orders',
          'group:web',
          'group:media',
          ...MEDIA,
          'group:memory',
          'group:sessions',
          'group:team',
          'group:skills',
          'group:automation',
          'group:ui',
          'group:runtime',
        ],
        deny: ['group:fs'],
      },
    ],
    [
      'allows a group that was added to customer care',
      cskh,
      { on: ['orders'] },
      {
        allow: [...(cskh.allow ?? []), 'group:orders'],
        deny: ['group:fs', 'group:runtime', 'exec', 'group:mcp'],
      },
    ],
    [
      'allows everything, but keeps denied tools without a group',
      { ...cskh, deny: ['my_tool', 'group:fs'], toolCallPrefix: 'x_' },
      { on: ALL },
      { deny: ['my_tool'], toolCallPrefix: 'x_', profile: 'full' },
    ],
    [
      'keeps unknown entries and allowed tools in their order',
      { allow: ['web_fetch', 'my_tool', 'cron', 'my_tool'], deny: ['other_tool'], alsoAllow: ['tts'] },
      { off: ['automation'], on: ['team'] },
      {
        allow: ['web_fetch', 'my_tool', 'group:team'],
        deny: ['other_tool', 'group:fs', 'group:runtime', 'exec'],
        alsoAllow: ['tts'],
      },
    ],
    [
      'denies every group by name if none is left',
      { allow: ['group:web'], deny: ['group:mcp'] },
      { off: ['web'] },
      {
        deny: ALL.flatMap((id) => (id === 'runtime' ? ['group:runtime', 'exec'] : TOOL_PERMISSION_GROUPS[id].groupKey)),
      },
    ],
    [
      'allows a single group after all were switched off',
      buildToolsConfig(new Set(), {}),
      { on: ['web'] },
      { allow: ['group:web'], deny: ['group:fs', 'group:runtime', 'exec', 'group:mcp'] },
    ],
  ])('%s', (_, before, { on = [], off = [] }, after) => {
    const enabled = new Set([...deriveEnabledGroups(before), ...on].filter((id) => !off.includes(id)))
    const built = buildToolsConfig(enabled, before)
    expect(built).toEqual(after)
    expect(deriveEnabledGroups(built), 'the switches show the new state').toEqual(enabled)
  })

  it('detects customer care again after an added group was switched off', () => {
    const added = switchToolGroups(cskh, ['orders'], true)
    expect(presetOf(added)).toBe('custom')
    const removed = switchToolGroups(added, ['orders'], false)
    expect(presetOf(removed)).toBe('cskh')
  })

  it('keeps the other fields when a preset is chosen', () => {
    const current = { profile: 'minimal', allow: ['x'], deny: ['y'], alsoAllow: ['tts'], toolCallPrefix: 'x_' }
    const kept = { alsoAllow: ['tts'], toolCallPrefix: 'x_' }
    expect(applyToolPreset('full', current)).toEqual({ ...kept, profile: 'full' })
    expect(applyToolPreset('cskh', current)).toEqual({ ...kept, ...cskh })
    expect(applyToolPreset('ops', current)).toEqual({
      ...kept,
      profile: 'coding',
      allow: [
        'group:sessions',
        'group:team',
        'group:fs',
        'group:knowledge',
        'group:web',
        'group:media',
        ...MEDIA,
        'group:memory',
        'group:automation',
        'group:runtime',
        'exec',
      ],
    })
    expect(applyToolPreset('custom', current)).toEqual(current)
  })
})
