import { useEdits } from '@/foundation/form/use-edits'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'
import type { ChannelInstance } from '../channel-instance'
import { writeConfig } from '../fields/config-values'
import { GroupOverridesEditor } from '../groups/group-overrides-editor'
import type { Overrides } from '../groups/override-list'
import { type UpdateChannel, useManagerGroups } from './use-channel-detail'

interface ChannelGroupsTabProps {
  instance: ChannelInstance
  onUpdate: UpdateChannel
}

/** What the channel does otherwise in single groups. */
export function ChannelGroupsTab({ instance, onUpdate }: ChannelGroupsTabProps) {
  const { t } = useTexts('channel-detail')
  const edits = useEdits(overridesOf(instance))
  useUnsavedWarning(edits.isDirty, { isSaving: edits.saving })
  const known = useManagerGroups(instance.id)

  function changesOver(stored: ChannelInstance) {
    const { groups } = edits.over(overridesOf(stored))
    const config = writeConfig(stored.config, { groups: Object.keys(groups).length ? groups : undefined })
    return { config: Object.keys(config).length ? config : null }
  }

  return (
    <div className="flex flex-col gap-6">
      <GroupOverridesEditor
        groups={edits.values.groups}
        onChange={(groups) => edits.change({ groups })}
        knownGroups={known.data}
      />
      <StickySaveBar
        label={t('groups.save')}
        saving={edits.saving}
        onSave={() => edits.save(() => onUpdate(changesOver))}
      />
    </div>
  )
}

function overridesOf({ config }: ChannelInstance) {
  return { groups: (config?.groups as Overrides | undefined) ?? {} }
}
