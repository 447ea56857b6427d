import type { Form } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { SubagentsSection } from '../sections/subagents-section'
import { ToolPolicySection } from '../sections/tool-policy-section'
import { type AgentForm, policyInForm } from './agent-form'

export function AgentCapabilitiesSection({ edits }: { edits: Form<AgentForm> }) {
  const { t } = useTexts('agents')
  const { values, change } = edits
  return (
    <>
      <ConfigGroupHeader title={t('detail.capabilities.title')} description={t('detail.capabilities.description')} />
      <SubagentsSection
        enabled={values.subagents !== null}
        value={values.subagents ?? {}}
        onToggle={(on) => change({ subagents: on ? {} : null })}
        onChange={(subagents) => change({ subagents })}
      />
      <ToolPolicySection
        enabled={values.tools !== null}
        value={values.tools ?? {}}
        onToggle={(on) => change({ tools: on ? policyInForm({}) : null })}
        onChange={(tools) => change({ tools: policyInForm(tools) })}
      />
    </>
  )
}
