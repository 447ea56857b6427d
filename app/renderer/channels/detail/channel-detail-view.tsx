import { Activity, type ReactNode, useEffect, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { clearUnsaved } from '@/foundation/leaving/leave-guards'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { BackLink } from '@/foundation/ui/back-link'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { KeepMountedTab } from '@/foundation/ui/keep-mounted-tab'
import { Tabs, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { canRestart, getRemediationAction, hasIssue, resolveChannelStatus } from '../channel-health'
import type { ChannelInstance } from '../channel-instance'
import { CHANNEL_REAUTH_DIALOGS } from '../channel-reauth-dialogs'
import { REAUTH_CHANNEL_TYPES } from '../channel-types'
import { useChannels, useRefetchWhileConnecting } from '../use-channels'
import { ChannelAdvancedConfigDialog } from './channel-advanced-config-dialog'
import { ChannelConversationsTab } from './channel-conversations-tab'
import { ChannelCredentialsTab } from './channel-credentials-tab'
import { ChannelDetailHeader } from './channel-detail-header'
import { ChannelDiagnosisPanel } from './channel-diagnosis-panel'
import { ChannelGeneralTab } from './channel-general-tab'
import { ChannelGroupsTab } from './channel-groups-tab'
import { ChannelManagersTab } from './channel-managers-tab'
import { type UpdateChannel, useChannelDetail } from './use-channel-detail'

interface ChannelDetailViewProps {
  instanceId: string
  /** The path of the list that the channel belongs to. */
  listPath: string
}

/**
 * The page of one channel. If the latest version can't be loaded, only the error is shown, so that nothing outdated can
 * be saved.
 */
export function ChannelDetailView({ instanceId, listPath }: ChannelDetailViewProps) {
  useTexts('channel-detail')
  const { query, ...changes } = useChannelDetail(instanceId)
  const fresh = useFreshRecord(query)
  return (
    <div className="flex flex-col gap-4">
      {!!fresh.error && !fresh.data && <BackLink to={listPath} />}
      <DataState query={fresh} skeleton={<DetailSkeleton />}>
        {(instance) => <LoadedChannel instance={instance} listPath={listPath} {...changes} />}
      </DataState>
    </div>
  )
}

interface LoadedChannelProps extends Omit<ReturnType<typeof useChannelDetail>, 'query'> {
  instance: ChannelInstance
  listPath: string
}

function LoadedChannel({ instance, listPath, update, restart, remove }: LoadedChannelProps) {
  const { t } = useTexts('channel-detail')
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const health = useChannels(useAuthStore((state) => state.tenantId))
  const refetchWhileConnecting = useRefetchWhileConnecting()
  const task = useDialog<'advanced' | 'reauth' | 'delete'>(params.get('advanced') === '1' ? 'advanced' : undefined)
  const dialogFor = (one: typeof task.subject) => ({ ...task.dialog, open: task.isOpen && task.subject === one })

  const { id, channel_type } = instance
  const tabs = TABS.filter((tab) => tab !== 'groups' || channel_type === 'telegram')
  const tabInUrl = params.get('tab')
  const [chosen, setChosen] = useState<{ tabInUrl: string | null; tab: ChannelDetailTab }>()
  // A tab that the user has chosen stays open until the URL asks for another one.
  const tab = chosen?.tabInUrl === tabInUrl ? chosen.tab : (tabs.find((one) => one === tabInUrl) ?? 'general')
  const [visits, setVisits] = useState(0)
  const setTab = (next: ChannelDetailTab) => setChosen({ tabInUrl, tab: next })

  const status = resolveChannelStatus(health.channels[id], instance)
  const remediation = getRemediationAction(status, REAUTH_CHANNEL_TYPES.has(channel_type), t)
  const reconnect = canRestart(status, instance.enabled)
    ? () => void restart.mutateAsync().then(refetchWhileConnecting, () => {})
    : undefined
  const repairs = new Map([
    [
      'credentials',
      () => {
        setTab('credentials')
        setVisits(visits + 1)
      },
    ],
    ['advanced', () => task.open('advanced')],
    ['reauth', () => task.open('reauth')],
  ])
  const repair = remediation && repairs.get(remediation.target)
  const primary =
    repair && remediation
      ? { label: remediation.label, onClick: repair }
      : reconnect && { label: t('channels:actions.reconnect'), onClick: reconnect, isPending: restart.isPending }

  const save: UpdateChannel = async (buildChanges) => {
    await update.mutateAsync(buildChanges)
    // New settings make the channel reconnect.
    refetchWhileConnecting()
  }

  const name = instance.display_name || instance.name
  const SignInDialog = CHANNEL_REAUTH_DIALOGS[channel_type]
  /** Keeps the input of a hidden tab, but refetches its data when it is shown again: other users may have changed it. */
  const pauseWhenHidden = (of: ChannelDetailTab, content: ReactNode) => (
    <Activity mode={of === tab ? 'visible' : 'hidden'}>{content}</Activity>
  )
  const contents = {
    general: <ChannelGeneralTab instance={instance} onUpdate={save} />,
    credentials: (
      <FocusOnVisit visits={visits}>
        <ChannelCredentialsTab instance={instance} onUpdate={save} />
      </FocusOnVisit>
    ),
    groups: <ChannelGroupsTab instance={instance} onUpdate={save} />,
    conversations: pauseWhenHidden('conversations', <ChannelConversationsTab channelName={instance.name} />),
    managers: pauseWhenHidden('managers', <ChannelManagersTab instanceId={id} />),
  }

  return (
    <>
      <ChannelDetailHeader
        instance={instance}
        status={status}
        listPath={listPath}
        primary={primary}
        onAdvanced={() => task.open('advanced')}
        onDelete={() => task.open('delete')}
      />
      {status && hasIssue(status) && (
        <ChannelDiagnosisPanel
          status={status}
          enabled={instance.enabled}
          remediation={remediation}
          // If the backend only advises looking at the details, the panel has no button.
          action={remediation && !repair ? undefined : primary}
        />
      )}
      <Tabs value={tab} onValueChange={setTab}>
        <TabsList>
          {tabs.map((one) => (
            <TabsTrigger key={one} value={one}>
              {t(`tabs.${one}`)}
            </TabsTrigger>
          ))}
        </TabsList>
        {tabs.map((one) => (
          <KeepMountedTab key={one} value={one}>
            {contents[one]}
          </KeepMountedTab>
        ))}
      </Tabs>
      <ChannelAdvancedConfigDialog
        key={`advanced ${task.opening}`}
        {...dialogFor('advanced')}
        instance={instance}
        onUpdate={save}
      />
      {SignInDialog && (
        <SignInDialog
          key={`reauth ${task.opening}`}
          {...dialogFor('reauth')}
          instanceId={id}
          instanceName={name}
          onSuccess={refetchWhileConnecting}
        />
      )}
      <ConfirmDeleteDialog
        {...dialogFor('delete')}
        title={t('channels:delete.title')}
        description={t('channels:delete.description', { name })}
        confirmValue={name}
        confirmLabel={t('channels:delete.confirmLabel')}
        onConfirm={async () => {
          await remove.mutateAsync()
          clearUnsaved()
          navigate(listPath)
        }}
      />
    </>
  )
}

/** Scrolls to its content and focuses the first field whenever `visits` has changed. */
function FocusOnVisit({ visits, children }: { visits: number; children: ReactNode }) {
  const container = useRef<HTMLDivElement>(null)
  const handledVisits = useRef(0)
  useEffect(() => {
    // The effect also runs after a reconnect, which isn't a visit.
    if (visits === handledVisits.current) return
    handledVisits.current = visits
    container.current?.scrollIntoView({ block: 'nearest' })
    container.current?.querySelector('input')?.focus({ preventScroll: true })
  }, [visits])
  return <div ref={container}>{children}</div>
}

const TABS = ['general', 'credentials', 'groups', 'conversations', 'managers'] as const
type ChannelDetailTab = (typeof TABS)[number]
