import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { SubagentsSection } from '../sections/subagents-section'
import { ToolPolicySection } from '../sections/tool-policy-section'
import { type AgentForm, policyInForm } from './agent-form'

export function AgentCapabilitiesSection({ form }: { form: UseFormReturn<AgentForm> }) {
  const { t } = useTexts('agents')
  const { values, setValues } = form
  return (
    <>
      <ConfigGroupHeader title={t('detail.capabilities.title')} description={t('detail.capabilities.description')} />
      <SubagentsSection
        enabled={values.subagents !== null}
        value={values.subagents ?? {}}
        onToggle={(on) => setValues({ subagents: on ? {} : null })}
        onChange={(subagents) => setValues({ subagents })}
      />
      <ToolPolicySection
        enabled={values.tools !== null}
        value={values.tools ?? {}}
        onToggle={(on) => setValues({ tools: on ? policyInForm({}) : null })}
        onChange={(tools) => setValues({ tools: policyInForm(tools) })}
      />
    </>
  )
}
