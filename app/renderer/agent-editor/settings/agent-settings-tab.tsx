import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { type Agent, agentPurpose } from '@/agents/agent'
import type { UpdateAgent } from '@/agents/use-agents'
import { UnfinishedTextContext } from '@/foundation/form/unfinished-text'
import { useForm } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { useTexts } from '@/foundation/texts/use-texts'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'
import { HeartbeatCard } from '../heartbeat/heartbeat-card'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'
import { AgentHooksCard } from '../hooks/agent-hooks-card'
import { MemorySection } from '../sections/memory-section'
import { AgentCapabilitiesSection } from './agent-capabilities-section'
import { agentFormOf, agentFormSchema, toAgentChanges } from './agent-form'
import { AgentIdentitySection } from './agent-identity-section'
import { AgentModelBudgetSection } from './agent-model-budget-section'
import { AgentSkillsSection } from './agent-skills-section'
import { CustomInstructionsSection } from './custom-instructions-section'
import { PINNED_SKILLS_TITLE, PinnedSkillsSection } from './pinned-skills-section'

interface AgentSettingsTabProps {
  agent: Agent
  onUpdate: UpdateAgent
  heartbeat: HeartbeatState
  onViewHooks: () => void
  onAddHook: () => void
}

/**
 * The agent's own settings. Skills are granted immediately. The instructions and the pinned skills have buttons of
 * their own, which leave edits elsewhere unsaved. The save bar saves everything.
 */
export function AgentSettingsTab({ agent, onUpdate, heartbeat, onViewHooks, onAddHook }: AgentSettingsTabProps) {
  const { t } = useTexts('agents')
  const form = useForm(agentFormSchema, agentFormOf(agent))
  const { values } = form
  useUnsavedWarning(form.isDirty, { isSaving: form.isSaving })

  return (
    <div className="flex flex-col gap-8">
      <CustomInstructionsSection agent={agent} form={form} onUpdate={onUpdate} />
      <AgentIdentitySection agent={agent} form={form} />
      <AgentSkillsSection agentId={agent.id} />
      <PinnedSkillsSection agentId={agent.id} form={form} onUpdate={onUpdate} />
      <AdvancedBlock>
        <AgentModelBudgetSection purpose={agentPurpose(agent)} form={form} />
        <MemorySection value={values.memory} onChange={(memory) => form.setValues({ memory })} />
        <HeartbeatCard heartbeat={heartbeat} tenantId={agent.tenant_id} />
        <AgentHooksCard agentId={agent.id} onViewAll={onViewHooks} onAdd={onAddHook} />
        <UnfinishedTextContext value={form.unfinished}>
          <AgentCapabilitiesSection form={form} />
        </UnfinishedTextContext>
      </AdvancedBlock>
      <StickySaveBar
        label={t('detail.saveChanges')}
        unsaved={form.dirtyFields.map((name) => (name === 'pinned' ? PINNED_SKILLS_TITLE : t(FIELD_NAMES[name])))}
        saveFailed={form.saveFailed}
        saving={form.isSaving}
        onSave={() =>
          form.saveInPlace((_, merge) => onUpdate((stored) => toAgentChanges(merge(agentFormOf(stored)), stored)))
        }
      />
    </div>
  )
}

const FIELD_NAMES = {
  instructions: 'customInstructions.title',
  emoji: 'detail.identity.icon',
  displayName: 'detail.identity.displayName',
  frontmatter: 'detail.identity.frontmatter',
  status: 'detail.identity.status',
  isDefault: 'detail.identity.defaultAgent',
  budget: 'detail.model.budget',
  memory: 'configSections.memory.title',
  subagents: 'configSections.subagents.title',
  tools: 'configSections.toolPolicy.title',
} as const

const OPEN_KEY = 'tavelmir.agentDetail.advancedOpen'

/** Remembers whether it was open. While it is closed its contents are only hidden, so their data is already loaded. */
function AdvancedBlock({ children }: { children: ReactNode }) {
  const { t } = useTexts('agents')
  const [wasOpen] = useState(() => safeLocalStorage.getItem(OPEN_KEY) === '1')
  return (
    <details
      open={wasOpen}
      onToggle={(event) => safeLocalStorage.setItem(OPEN_KEY, event.currentTarget.open ? '1' : '0')}
      className="group/advanced"
    >
      <summary className="-mx-2 flex select-none list-none items-center gap-3 rounded-md px-2 py-1.5 hover:bg-muted [&::-webkit-details-marker]:hidden">
        <span className="min-w-0 flex-1">
          <span className="block font-semibold text-base">{t('detail.advancedSettings')}</span>
          <span className="block text-muted-foreground text-sm">{t('detail.advancedSettingsDesc')}</span>
        </span>
        <ChevronDown
          aria-hidden
          className="size-4 shrink-0 text-muted-foreground transition-transform group-open/advanced:rotate-180"
        />
      </summary>
      <div className="flex flex-col gap-8 pt-6">{children}</div>
    </details>
  )
}
