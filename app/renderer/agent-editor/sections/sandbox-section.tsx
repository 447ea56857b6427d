import type { SandboxConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { SelectField, SwitchField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { OptionalSettings } from './optional-settings'

interface SandboxSectionProps {
  enabled: boolean
  value: SandboxConfig
  onToggle: (enabled: boolean) => void
  onChange: (value: SandboxConfig) => void
}

/** The container in which an agent's code runs. */
export function SandboxSection({ enabled, value, onToggle, onChange }: SandboxSectionProps) {
  const { t } = useTexts('agents')
  const field = bindFields(value, onChange)
  return (
    <OptionalSettings
      title={t('configSections.sandbox.title')}
      description={t('configSections.sandbox.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <SelectField
        row
        {...field('mode')}
        label={t('configSections.sandbox.mode')}
        tip="'off' disables sandboxing, 'non-main' sandboxes only sub-agents, 'all' sandboxes every execution including the main agent."
        placeholder="off"
        choices={['off', 'non-main', 'all']}
      />
      <SelectField
        row
        {...field('workspace_access')}
        label={t('configSections.sandbox.workspaceAccess')}
        tip="How the sandbox accesses the host workspace. 'none' = isolated, 'ro' = read-only mount, 'rw' = full read-write access."
        placeholder="rw"
        choices={['none', { value: 'ro', label: 'ro (read-only)' }, { value: 'rw', label: 'rw (read-write)' }]}
      />
      <TextField
        row
        {...field('image')}
        code
        label={t('configSections.sandbox.image')}
        tip="Docker image used for the sandbox container. Must be pre-built and available locally."
        placeholder="tavelmir-sandbox:bookworm-slim"
      />
      <SelectField
        row
        {...field('scope')}
        label={t('configSections.sandbox.scope')}
        tip="Container lifecycle scope. 'session' = one container per chat session, 'agent' = shared across sessions, 'shared' = shared across all agents."
        placeholder="session"
        choices={['session', 'agent', 'shared']}
      />
      <NumberField
        row
        {...field('timeout_sec')}
        label={t('configSections.sandbox.timeoutSec')}
        tip="Maximum execution time in seconds for each command run inside the sandbox."
        placeholder={300}
      />
      <NumberField
        row
        {...field('memory_mb')}
        label={t('configSections.sandbox.memoryMb')}
        tip="Maximum memory allocation for the sandbox container in megabytes."
        placeholder={512}
      />
      <NumberField
        row
        {...field('cpus')}
        label={t('configSections.sandbox.cpus')}
        tip="CPU allocation for the sandbox container. Fractional values allowed (e.g. 0.5 = half a core)."
        placeholder="1.0"
        step={0.5}
      />

      <SwitchField
        {...field('network_enabled')}
        label={t('configSections.sandbox.networkEnabled')}
        tip="Allow the sandbox container to access the network. Disable for fully isolated execution."
      />
    </OptionalSettings>
  )
}
