import { Settings } from 'lucide-react'
import { useId } from 'react'
import { useEdits } from '@/foundation/form/use-edits'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfigGroupHeader } from '@/foundation/ui/config-group-header'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Spinner } from '@/foundation/ui/spinner'
import type { Agent } from '../agent'
import { CompactionSection } from '../sections/compaction-section'
import { ContextPruningSection } from '../sections/context-pruning-section'
import { SandboxSection } from '../sections/sandbox-section'
import { WorkspaceSharingSection } from '../sections/workspace-sharing-section'
import type { UpdateAgent } from '../use-agents'
import { type AdvancedForm, advancedFormOf, toAdvancedChanges } from './advanced-form'

interface AgentAdvancedDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  agent: Agent
  onUpdate: UpdateAgent
}

/** What rarely changes: who shares the agent's memory and files, and how it runs. */
export function AgentAdvancedDialog({ open, onOpenChange, agent, onUpdate }: AgentAdvancedDialogProps) {
  const edits = useEdits(advancedFormOf(agent))
  const close = () => onOpenChange(false)
  return (
    <Dialog open={open} onOpenChange={onOpenChange} saving={edits.saving}>
      <DialogContent className="sm:max-w-3xl">
        <AdvancedSettings
          {...edits}
          workspace={agent.workspace}
          onSave={() => edits.save(() => onUpdate(toAdvancedChanges(edits.values)).then(close))}
          onCancel={close}
        />
      </DialogContent>
    </Dialog>
  )
}

interface AdvancedSettingsProps extends Omit<ReturnType<typeof useEdits<AdvancedForm>>, 'edits' | 'save'> {
  workspace?: string
  onSave: () => void
  onCancel: () => void
}

function AdvancedSettings({ values, isDirty, change, saving, workspace, onSave, onCancel }: AdvancedSettingsProps) {
  const { t } = useTexts('agents', 'common')
  useUnsavedWarning(isDirty)
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex items-center gap-2">
          <Settings aria-hidden className="size-4 text-muted-foreground" />
          {t('advanced.title')}
        </DialogTitle>
      </DialogHeader>
      <div className="flex flex-col gap-8">
        <WorkspacePathSection path={workspace} />
        <WorkspaceSharingSection value={values.sharing} onChange={(sharing) => change({ sharing })} />
        <ConfigGroupHeader title={t('advanced.performance')} description={t('advanced.performanceDesc')} />
        <CompactionSection value={values.compaction} onChange={(compaction) => change({ compaction })} />
        <ContextPruningSection
          enabled={values.isPruning}
          value={values.pruning}
          onToggle={(on) => change(on ? { isPruning: true } : { isPruning: false, pruning: {} })}
          onChange={(pruning) => change({ pruning })}
        />
        <SandboxSection
          enabled={values.sandbox !== null}
          value={values.sandbox ?? {}}
          onToggle={(on) => change({ sandbox: on ? {} : null })}
          onChange={(sandbox) => change({ sandbox })}
        />
      </div>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={saving} onClick={onCancel}>
          {t('common:cancel')}
        </Button>
        <Button type="button" disabled={saving} onClick={onSave}>
          {saving && <Spinner className="text-current" />}
          {saving ? t('common:saving') : t('advanced.save')}
        </Button>
      </DialogFooter>
    </>
  )
}

function WorkspacePathSection({ path }: { path?: string }) {
  const { t } = useTexts('agents')
  const id = useId()
  return (
    <section aria-labelledby={`${id}-title`} className="flex flex-col gap-2.5">
      <h4 id={`${id}-title`} className="font-semibold text-base">
        {t('advanced.organization')}
      </h4>
      <div className="flex flex-col gap-1 rounded-lg border border-border bg-surface p-4">
        <p className="font-medium text-sm">{t('advanced.path')}</p>
        {path ? (
          <p className="wrap-anywhere font-mono text-sm">{path}</p>
        ) : (
          <p className="text-muted-foreground text-sm">{t('advanced.noPath')}</p>
        )}
        <p className="text-muted-foreground text-xs">{t('advanced.pathHint')}</p>
      </div>
    </section>
  )
}
