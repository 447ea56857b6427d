import { useTexts } from '@/foundation/texts/use-texts'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { SubagentsSection } from '../sections/subagents-section'
import { ToolPolicySection } from '../sections/tool-policy-section'
import type { AgentForm } from './agent-form'

interface AgentCapabilitiesSectionProps {
  form: AgentForm
  onChange: (changes: Partial<AgentForm>) => void
}

export function AgentCapabilitiesSection({ form, onChange }: AgentCapabilitiesSectionProps) {
  const { t } = useTexts('agents')
  return (
    <div className="flex flex-col gap-6">
      <ConfigGroupHeader title={t('detail.capabilities.title')} description={t('detail.capabilities.description')} />
      <SubagentsSection
        enabled={form.subagents !== null}
        value={form.subagents ?? {}}
        onToggle={(on) => onChange({ subagents: on ? {} : null })}
        onChange={(subagents) => onChange({ subagents })}
      />
      <ToolPolicySection
        enabled={form.tools !== null}
        value={form.tools ?? {}}
        onToggle={(on) => onChange({ tools: on ? {} : null })}
        onChange={(tools) => onChange({ tools })}
      />
    </div>
  )
}
