import { NoAgents } from '@/agents/no-agents'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { Field } from '@/foundation/form/fields'
import { Combobox } from '@/foundation/ui/combobox'

interface AgentChoiceProps {
  label: string
  placeholder: string
  value: string
  onChange: (id: string) => void
}

export function AgentChoice({ label, placeholder, value, onChange }: AgentChoiceProps) {
  const agents = useAgentChoices()
  return (
    <Field label={label} hint={!agents.length && <NoAgents />}>
      {(control) => (
        <Combobox
          {...control}
          allowCustom={false}
          value={value}
          onChange={onChange}
          placeholder={placeholder}
          options={agents}
        />
      )}
    </Field>
  )
}
