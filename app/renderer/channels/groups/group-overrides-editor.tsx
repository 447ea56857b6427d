import { Plus } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import type { ChannelManagerGroup } from '../channel-instance'
import { writeConfig } from '../fields/config-values'
import { groupChatIdFromKey } from './group-chat-id'
import { OverrideList, type Overrides } from './override-list'

interface GroupOverridesEditorProps {
  /** Settings by chat id. "*" applies to every group. */
  groups: Overrides
  onChange: (groups: Overrides) => void
  /** Groups that the channel has already seen, offered as suggestions. */
  knownGroups?: ChannelManagerGroup[]
}

/** Settings of single groups and their topics that override those of the channel. */
export function GroupOverridesEditor({ groups, onChange, knownGroups = [] }: GroupOverridesEditorProps) {
  const { t } = useTexts('channel-fields')
  const isNew = (id: string) => !Object.hasOwn(groups, id)
  const offered = knownGroups.filter(({ group_id }) => isNew(group_id) && isNew(groupChatIdFromKey(group_id)))
  return (
    <fieldset className="flex min-w-0 flex-col gap-2">
      <legend className="font-semibold text-base">{t('groups.title')}</legend>
      <p className="text-muted-foreground text-sm">{t('groups.hint')}</p>
      <OverrideList
        overrides={groups}
        onChange={onChange}
        labelOf={(id) => (id === '*' ? t('groups.groupWildcard') : t('groups.groupLabel', { id }))}
        addLabel={t('groups.addGroup')}
        placeholder={t('groups.addGroupPlaceholder')}
        suggestions={
          offered.length > 0 && (
            // biome-ignore lint/a11y/noStaticElementInteractions: keeps the focus in the id field when a suggestion is clicked
            <div
              className="flex flex-wrap items-center gap-1.5 text-sm"
              onMouseDown={(event) => event.preventDefault()}
            >
              {t('groups.knownGroups')}
              {offered.map(({ group_id, writer_count }) => (
                <Button
                  key={group_id}
                  type="button"
                  variant="outline"
                  size="sm"
                  onClick={() => onChange({ ...groups, [groupChatIdFromKey(group_id)]: {} })}
                >
                  <Plus />
                  {groupChatIdFromKey(group_id)}
                  <Badge variant="secondary">{writer_count}</Badge>
                </Button>
              ))}
            </div>
          )
        }
      >
        {(id) => (
          <TopicOverridesEditor
            topics={(groups[id]?.topics as Overrides | undefined) ?? {}}
            onChange={(topics) => {
              const kept = Object.keys(topics).length > 0 ? topics : undefined
              onChange({ ...groups, [id]: writeConfig(groups[id], { topics: kept }) })
            }}
          />
        )}
      </OverrideList>
    </fieldset>
  )
}

interface TopicOverridesEditorProps {
  /** By thread number. */
  topics: Overrides
  onChange: (topics: Overrides) => void
}

function TopicOverridesEditor({ topics, onChange }: TopicOverridesEditorProps) {
  const { t } = useTexts('channel-fields')
  return (
    <div className="flex flex-col gap-2">
      <h4 className="font-medium text-sm">{t('groups.topicOverrides')}</h4>
      <OverrideList
        overrides={topics}
        onChange={onChange}
        labelOf={(id) => t('groups.topicLabel', { id })}
        addLabel={t('groups.addTopic')}
        placeholder={t('groups.addTopicPlaceholder')}
        cleanId={(text) => text.replace(/\D/g, '')}
        inputMode="numeric"
      />
    </div>
  )
}
