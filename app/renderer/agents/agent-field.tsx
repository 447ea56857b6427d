import type { ComponentProps } from 'react'
import { ChoiceField } from '@/foundation/form/fields'
import { NoAgents } from './no-agents'
import { useAgentChoices } from './use-agent-choices'
import { useAgents } from './use-agents'

type ChoiceProps<None extends string | undefined> = ComponentProps<typeof ChoiceField<string, None>>

interface AgentFieldProps<None extends string | undefined> extends Omit<ChoiceProps<None>, 'choices'> {
  /** To say more of each. */
  choices?: ChoiceProps<None>['choices']
}

/** Takes one of the workspace's agents, by its id. Where there is none yet it says so, and leads to making one. */
export function AgentField<None extends string | undefined = undefined>(props: AgentFieldProps<None>) {
  const known = useAgentChoices()
  const { choices = known } = props
  const isEmpty = useAgents().query.data?.length === 0
  return (
    <ChoiceField<string, None>
      {...props}
      choices={choices}
      {...(isEmpty && { disabled: true, error: undefined, hint: <NoAgents isProblem={!!props.error} /> })}
    />
  )
}
