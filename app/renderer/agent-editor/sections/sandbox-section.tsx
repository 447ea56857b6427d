import type { SandboxConfig } from '@/agents/agent'
import { ChoiceField, SwitchField, TextField } from '@/foundation/form/fields'
import { fieldsOf } from '@/foundation/form/fields-of'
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
  const field = fieldsOf(value, onChange)
  return (
    <OptionalSettings
      title={t('configSections.sandbox.title')}
      description={t('configSections.sandbox.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <ChoiceField
        row
        {...field('mode')}
        label={t('configSections.sandbox.mode')}
        tip={t('configSections.sandbox.modeTip')}
        placeholder="off"
        choices={['off', 'non-main', 'all']}
      />
      <ChoiceField
        row
        {...field('workspace_access')}
        label={t('configSections.sandbox.workspaceAccess')}
        tip={t('configSections.sandbox.workspaceAccessTip')}
        placeholder="rw"
        choices={['none', { value: 'ro', label: 'ro (read-only)' }, { value: 'rw', label: 'rw (read-write)' }]}
      />
      <TextField
        row
        {...field('image')}
        label={t('configSections.sandbox.image')}
        tip={t('configSections.sandbox.imageTip')}
        placeholder="tavelmir-sandbox:bookworm-slim"
      />
      <ChoiceField
        row
        {...field('scope')}
        label={t('configSections.sandbox.scope')}
        tip={t('configSections.sandbox.scopeTip')}
        placeholder="session"
        choices={['session', 'agent', 'shared']}
      />
      <NumberField
        row
        {...field('timeout_sec')}
        label={t('configSections.sandbox.timeoutSec')}
        tip={t('configSections.sandbox.timeoutSecTip')}
        placeholder={300}
      />
      <NumberField
        row
        {...field('memory_mb')}
        label={t('configSections.sandbox.memoryMb')}
        tip={t('configSections.sandbox.memoryMbTip')}
        placeholder={512}
      />
      <NumberField
        row
        {...field('cpus')}
        label={t('configSections.sandbox.cpus')}
        tip={t('configSections.sandbox.cpusTip')}
        placeholder="1.0"
        step={0.5}
      />

      <SwitchField
        {...field('network_enabled')}
        label={t('configSections.sandbox.networkEnabled')}
        tip={t('configSections.sandbox.networkEnabledTip')}
      />
    </OptionalSettings>
  )
}
