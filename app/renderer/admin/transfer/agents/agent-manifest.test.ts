import { expect, test } from 'vitest'
import { readAgentManifest } from './agent-manifest'

test.each<[string, unknown, object]>([
  [
    'a manifest in a wrapper',
    { manifest: { version: 3, format: 'tar', agent_key: 'barista', sections: { memory: true } } },
    { version: 3, format: 'tar', agent_key: 'barista', sections: { memory: true } },
  ],
  [
    'a wrapper whose manifest lists no sections',
    { manifest: { sections: {} }, agent: 'barista', context_files: [{}], cron_jobs: [] },
    { version: 1, format: 'legacy-json', sections: { agent_config: false, context_files: true } },
  ],
  [
    'an agent record',
    { version: 2, agent: { agent_key: 'barista' }, memories: [1] },
    { version: 2, agent_key: 'barista', sections: { agent_config: true, memory: true } },
  ],
  ['an agent record that lists no sections', { agent: { sections: {} }, memories: [1] }, { sections: {} }],
  [
    'a bare manifest',
    { version: 1, format: 'tar', exported_at: '2026-01-01', sections: { agent_config: true } },
    { exported_at: '2026-01-01', agent_key: '', sections: { agent_config: true } },
  ],
  [
    'data without a manifest or an agent',
    { context_files: [{}], version: '7' },
    { version: 1, sections: { agent_config: false, context_files: true } },
  ],
])('reads %s', (_name, value, manifest) => {
  expect(readAgentManifest(value)).toMatchObject(manifest)
})

test.each([null, [], 'text', {}, { name: 'no agent' }, { version: 1, format: 'tar', sections: {} }])(
  'rejects %j',
  (value) => {
    expect(readAgentManifest(value)).toBeUndefined()
  },
)
