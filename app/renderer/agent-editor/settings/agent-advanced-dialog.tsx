import { Settings } from 'lucide-react'
import type { Agent } from '@/agents/agent'
import { type UpdateAgent, useAgentDetail } from '@/agents/use-agents'
import { EditDialog } from '@/foundation/form/edit-dialog'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { CompactionSection } from '../sections/compaction-section'
import { ContextPruningSection } from '../sections/context-pruning-section'
import { SandboxSection } from '../sections/sandbox-section'
import { WorkspaceSharingSection } from '../sections/workspace-sharing-section'
import { type AdvancedForm, advancedFormOf, toAdvancedChanges } from './advanced-form'

interface AgentAdvancedDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  agent: Agent
  onUpdate: UpdateAgent
}

/** Settings that rarely change: who shares the agent's memory and files, and how the agent runs. */
export function AgentAdvancedDialog({ open, onOpenChange, agent, onUpdate }: AgentAdvancedDialogProps) {
  const { t } = useTexts('agents')
  const { query } = useAgentDetail(agent.id)
  return (
    <EditDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      icon={Settings}
      title={t('advanced.title')}
      query={query}
    >
      {(stored) => <AdvancedSettings agent={stored} onUpdate={onUpdate} onClose={() => onOpenChange(false)} />}
    </EditDialog>
  )
}

interface AdvancedSettingsProps extends Pick<AgentAdvancedDialogProps, 'agent' | 'onUpdate'> {
  onClose: () => void
}

function AdvancedSettings({ agent, onUpdate, onClose }: AdvancedSettingsProps) {
  const { t } = useTexts('agents')
  const form = useForm<AdvancedForm>(undefined, advancedFormOf(agent))
  const { sharing, compaction, isPruning, pruning, sandbox } = form.values
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) => onUpdate((stored) => toAdvancedChanges(merge(advancedFormOf(stored))))}
      onSaved={onClose}
      className="flex min-w-0 flex-col gap-8"
    >
      <WorkspacePath path={agent.workspace} />
      <WorkspaceSharingSection value={sharing} onChange={(value) => form.setValue('sharing', value)} />
      <ConfigGroupHeader title={t('advanced.performance')} description={t('advanced.performanceDesc')} />
      <CompactionSection value={compaction} onChange={(value) => form.setValue('compaction', value)} />
      <ContextPruningSection
        enabled={isPruning}
        value={pruning}
        onToggle={(on) => {
          form.setValue('isPruning', on)
          if (!on) form.setValue('pruning', {})
        }}
        onChange={(value) => form.setValue('pruning', value)}
      />
      <SandboxSection
        enabled={sandbox !== null}
        value={sandbox ?? {}}
        onToggle={(on) => form.setValue('sandbox', on ? {} : null)}
        onChange={(value) => form.setValue('sandbox', value)}
      />
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('advanced.save')} />
    </Form>
  )
}

function WorkspacePath({ path }: { path?: string }) {
  const { t } = useTexts('agents')
  return (
    <SettingsSection title={t('advanced.organization')} layout="fields">
      <div className="flex flex-col gap-1">
        <p className="font-medium text-sm">{t('advanced.path')}</p>
        {path ? (
          <p className="wrap-anywhere font-mono text-sm">{path}</p>
        ) : (
          <p className="text-muted-foreground text-sm">{t('advanced.noPath')}</p>
        )}
        <p className="text-muted-foreground text-xs">{t('advanced.pathHint')}</p>
      </div>
    </SettingsSection>
  )
}
