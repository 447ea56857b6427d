import { useState } from 'react'
import { NoAgents } from '@/agents/no-agents'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { Field, SelectField, TextField } from '@/foundation/form/fields'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Checkbox } from '@/foundation/ui/checkbox'
import { SearchableOptions } from '@/foundation/ui/searchable-options'
import type { HookFieldsProps } from '../hook-form-values'
import { BLOCKING_HOOK_EVENTS, HOOK_EVENTS, type HookEvent } from '../use-hooks'

/** The hook's name, and what it runs for: event, scope and agents. */
export function TargetFields({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const { isOwner } = useRights()
  return (
    <>
      <TextField
        {...form.field('name')}
        disabled={locked}
        label={t('form.name')}
        placeholder={t('form.namePlaceholder')}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField
          {...form.field('event')}
          disabled={locked}
          choices={HOOK_EVENTS.map((event) => ({ value: event, label: <EventChoice event={event} /> }))}
          label={t('form.event')}
          tip={t('form.eventTip')}
        />
        <SelectField
          {...form.field('scope')}
          disabled={locked}
          choices={isOwner ? ['global', 'tenant', 'agent'] : ['tenant', 'agent']}
          label={t('form.scope')}
        />
      </div>
      <AgentsField form={form} locked={locked} />
    </>
  )
}

function EventChoice({ event }: { event: HookEvent }) {
  const { t, tOr } = useTexts('hooks')
  return (
    <>
      <span className="truncate">{tOr(`form.eventDesc.${event}`, event)}</span>
      {BLOCKING_HOOK_EVENTS[event] ? (
        <Badge variant="warning">{t('form.eventBadge.blocking')}</Badge>
      ) : (
        <Badge variant="secondary">{t('form.eventBadge.observe')}</Badge>
      )}
    </>
  )
}

function AgentsField({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const agents = useAgentChoices()
  const { value: chosen, onChange, error } = form.field('agent_ids')
  // The agents that were selected at first are listed on top, where they are visible. Selecting an agent doesn't move
  // it.
  const [initiallySelected, setInitiallySelected] = useState(chosen)
  const isOnTop = ({ value }: { value: string }) => initiallySelected.includes(value)
  if (form.values.scope !== 'agent') return null
  if (!agents.length)
    return (
      <p className="text-muted-foreground text-xs">
        <NoAgents />
      </p>
    )
  const sortedAgents = [...agents.filter(isOnTop), ...agents.filter((agent) => !isOnTop(agent))]

  return (
    <Field group label={t('form.agents')} hint={t('form.agentsHint')} error={error} disabled={locked}>
      {({ id, disabled, 'aria-describedby': notes }) => (
        <SearchableOptions
          items={sortedAgents}
          textOf={({ label }) => label}
          onSearch={() => setInitiallySelected(chosen)}
        >
          {(listed) => (
            // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a scrolling grid in every browser
            <div
              role="group"
              aria-labelledby={`${id}-label`}
              aria-describedby={notes}
              className="grid max-h-44 gap-x-4 overflow-y-auto rounded-md border border-input p-1.5 sm:grid-cols-2"
            >
              {listed.map(({ value: id, label }) => (
                // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is a control
                <label
                  key={id}
                  className="flex min-w-0 cursor-pointer items-center gap-2 rounded-md px-1.5 py-1 text-sm hover:bg-hover pointer-coarse:py-2.5"
                >
                  <Checkbox
                    checked={chosen.includes(id)}
                    onCheckedChange={(ticked) =>
                      onChange(ticked ? [...chosen, id] : chosen.filter((one) => one !== id))
                    }
                    disabled={disabled}
                  />
                  <span className="truncate">{label}</span>
                </label>
              ))}
            </div>
          )}
        </SearchableOptions>
      )}
    </Field>
  )
}
