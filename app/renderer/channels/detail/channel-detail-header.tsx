import { Settings, Trash2 } from 'lucide-react'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { TONE_DOT_CLASSES } from '@/foundation/ui/tone'
import { getChannelStatusPresentation, getFailureKindLabel, hasIssue, localizeChannelSummary } from '../channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from '../channel-instance'
import { getChannelName, getManagerName } from '../channel-name'
import { ChannelPurposeBadge } from '../channel-purpose-badge'
import { ChannelTypeIcon } from '../channel-type-icon'
import { getChannelTypeName } from '../channel-types'
import { useCheckedLabel } from '../use-checked-label'

/** The most useful action for the channel's current state. */
export interface ChannelAction {
  label: string
  onClick: () => void
  isPending?: boolean
}

interface ChannelDetailHeaderProps {
  instance: ChannelInstance
  status: ChannelRuntimeStatus | null | undefined
  listPath: string
  primary?: ChannelAction
  onAdvanced: () => void
  onDelete: () => void
}

export function ChannelDetailHeader(props: ChannelDetailHeaderProps) {
  const { instance, status, listPath, primary, onAdvanced, onDelete } = props
  const { t } = useTexts('channel-detail')
  const { agent_id, channel_type, enabled } = instance
  const presentation = getChannelStatusPresentation(status, enabled, t)
  const failureKind = getFailureKindLabel(status?.failure_kind, t)
  const typeName = getChannelTypeName(channel_type, t)
  const agentName = getManagerName(agent_id, useAgentChoices())
  const checked = useCheckedLabel(status)

  return (
    <RecordHeader
      pinned
      backTo={listPath}
      name={getChannelName(instance, status)}
      icon={<ChannelTypeIcon channelType={channel_type} decorative={false} title={typeName} className="size-9" />}
      status={
        <>
          {!enabled && (
            <span
              role="img"
              aria-label={t('channels:disabled')}
              title={t('channels:disabled')}
              className={cn('size-2 shrink-0 rounded-full', TONE_DOT_CLASSES.neutral)}
            />
          )}
          <Badge variant={presentation.badgeVariant}>{presentation.label}</Badge>
          {failureKind && <Badge variant="outline">{failureKind}</Badge>}
        </>
      }
      details={
        <>
          <code>{instance.name}</code>
          <Badge variant="outline">{typeName}</Badge>
          <ChannelPurposeBadge purpose={instance.purpose} />
          {/* The non-breaking space keeps the dot at the end of a line. */}
          <span>{[agentName && t('agent', { name: agentName }), checked].filter(Boolean).join('\u00a0· ')}</span>
          {enabled && (
            // On phones the diagnosis right below says the same.
            <span className={cn('basis-full', status && hasIssue(status) && 'max-md:hidden')}>
              {(status?.summary && localizeChannelSummary(status.summary, status.state, t)) || presentation.label}
            </span>
          )}
        </>
      }
      actions={
        <>
          {!instance.is_default && (
            <RecordAction
              variant="destructive-outline"
              icon={<Trash2 />}
              label={t('channels:delete.title')}
              text={t('channels:delete.confirmLabel')}
              onClick={onDelete}
            />
          )}
          <RecordAction icon={<Settings />} label={t('advanced')} onClick={onAdvanced} />
          {primary && (
            <Button type="button" loading={primary.isPending} onClick={primary.onClick} className="max-md:hidden">
              {primary.label}
            </Button>
          )}
        </>
      }
    />
  )
}
