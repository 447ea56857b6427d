import type { ComponentProps } from 'react'
import { SelectField } from '@/foundation/form/fields'
import { NoAgents } from './no-agents'
import { useAgentChoices } from './use-agent-choices'
import { useAgents } from './use-agents'

type SelectFieldProps<None extends string | undefined> = ComponentProps<typeof SelectField<string, None>>

interface AgentFieldProps<None extends string | undefined> extends Omit<SelectFieldProps<None>, 'choices'> {
  /** Replaces the default options, for example to add descriptions. */
  choices?: SelectFieldProps<None>['choices']
}

/**
 * Selects one of the workspace's agents by id. If there are none, the field is disabled and links to the page where one
 * can be created.
 */
export function AgentField<None extends string | undefined = undefined>(props: AgentFieldProps<None>) {
  const defaultChoices = useAgentChoices()
  const { choices = defaultChoices } = props
  const isEmpty = useAgents().query.data?.length === 0
  return (
    <SelectField<string, None>
      {...props}
      choices={choices}
      {...(isEmpty && { disabled: true, error: undefined, hint: <NoAgents isError={!!props.error} /> })}
    />
  )
}
