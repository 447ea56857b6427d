import { useState } from 'react'
import type { Agent } from '@/agents/agent'
import { useAgents } from '@/agents/use-agents'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Checkbox } from '@/foundation/ui/checkbox'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { BLOCKING_HOOK_EVENTS, HOOK_EVENTS, type HookEvent } from '../use-hooks'
import { ChoiceField } from './plain-fields'
import { useHookField } from './use-hook-field'

/** What the hook is called and where it fires: its event, scope and assistants. */
export function TargetFields() {
  const { t } = useTexts('hooks')
  const isOwner = useAuthStore((state) => state.isOwner)
  const name = useHookField('name')
  const event = useHookField('event')
  return (
    <>
      <FormField {...name.field} label={t('form.name')}>
        <Input
          {...name.control}
          value={name.value}
          onChange={({ target }) => name.set(target.value)}
          placeholder={t('form.namePlaceholder')}
        />
      </FormField>
      <div className="grid gap-4 sm:grid-cols-2">
        <FormField {...event.field} label={t('form.event')} tip={t('form.eventTip')}>
          <Select value={event.value} onValueChange={event.set} disabled={event.control.disabled}>
            <SelectTrigger {...event.control}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {HOOK_EVENTS.map((value) => (
                <SelectItem key={value} value={value}>
                  <EventChoice event={value} />
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
        <ChoiceField
          name="scope"
          choices={isOwner ? ['global', 'tenant', 'agent'] : ['tenant', 'agent']}
          label={t('form.scope')}
        />
      </div>
      <AgentsField />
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

function AgentsField() {
  const { t } = useTexts('hooks')
  const { agents } = useAgents()
  const scope = useHookField('scope')
  const chosen = useHookField('agent_ids')
  // Those that were ticked at first stand on top, where they are in sight. Ticking moves none.
  const [tickedBefore] = useState(chosen.value)
  const isOnTop = ({ id }: Agent) => tickedBefore.includes(id)
  if (scope.value !== 'agent' || !agents.length) return null

  function tick(id: string, ticked: boolean) {
    chosen.set(ticked ? [...chosen.value, id] : chosen.value.filter((one) => one !== id))
  }

  return (
    <FormField {...chosen.field} group label={t('form.agents')} hint={t('form.agentsHint')}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a scrolling grid in every browser */}
      <div
        role="group"
        aria-labelledby={`${chosen.field.id}-label`}
        className="grid max-h-44 gap-x-4 overflow-y-auto rounded-md border border-input p-1.5 sm:grid-cols-2"
      >
        {[...agents.filter(isOnTop), ...agents.filter((agent) => !isOnTop(agent))].map((agent) => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is a control
          <label
            key={agent.id}
            className="flex min-w-0 cursor-pointer items-center gap-2 rounded-md px-1.5 py-1 text-sm hover:bg-hover pointer-coarse:py-2.5"
          >
            <Checkbox
              checked={chosen.value.includes(agent.id)}
              onCheckedChange={(ticked) => tick(agent.id, ticked)}
              disabled={chosen.control.disabled}
            />
            <span className="truncate">{agent.display_name || agent.agent_key}</span>
          </label>
        ))}
      </div>
    </FormField>
  )
}
