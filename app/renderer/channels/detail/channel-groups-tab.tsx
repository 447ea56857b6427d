import { UnfinishedTextContext } from '@/foundation/form/unfinished-text'
import { useForm } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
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

/** Settings of single groups that override those of the channel. */
export function ChannelGroupsTab({ instance, onUpdate }: ChannelGroupsTabProps) {
  const { t } = useTexts('channel-detail')
  const edits = useForm(undefined, overridesOf(instance))
  useUnsavedWarning(edits.isDirty, { isSaving: edits.isSaving })
  const known = useManagerGroups(instance.id)

  return (
    <div className="flex flex-col gap-6">
      <UnfinishedTextContext value={edits.unfinished}>
        <GroupOverridesEditor
          groups={edits.values.groups}
          onChange={(groups) => edits.setValues({ groups })}
          knownGroups={known.data}
        />
      </UnfinishedTextContext>
      <StickySaveBar
        label={t('groups.save')}
        saving={edits.isSaving}
        onSave={() =>
          edits.saveInPlace((_, merge) => onUpdate((stored) => changesOf(stored, merge(overridesOf(stored)))))
        }
      />
    </div>
  )
}

function changesOf(stored: ChannelInstance, { groups }: ReturnType<typeof overridesOf>) {
  const config = writeConfig(stored.config, { groups: Object.keys(groups).length ? groups : undefined })
  return { config: Object.keys(config).length ? config : null }
}

function overridesOf({ config }: ChannelInstance) {
  return { groups: (config?.groups as Overrides | undefined) ?? {} }
}
