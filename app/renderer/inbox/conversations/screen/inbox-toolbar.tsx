import { RotateCcw, SlidersHorizontal, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { getChannelBadge } from '@/channels/channel-badge'
import { getChannelName } from '@/channels/channel-name'
import { useChannelInstances } from '@/channels/use-channel-instances'
import { SelectField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { Popover, PopoverContent, PopoverTrigger } from '@/foundation/ui/popover'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SearchInput } from '@/foundation/ui/search-input'
import {
  countAdvancedFilters,
  INBOX_TABS,
  type InboxMode,
  type InboxTab,
  type InboxView,
  withoutAdvancedFilters,
  withTab,
} from './inbox-view'

interface InboxToolbarProps {
  mode: InboxMode
  view: InboxView
  onViewChange: (change: (view: InboxView) => InboxView) => void
  unreadTotal: number
  refreshing: boolean
  onRefresh: () => void
}

export function InboxToolbar(props: InboxToolbarProps) {
  const { mode, view, onViewChange, unreadTotal, refreshing, onRefresh } = props
  const { t } = useTexts('customer-inbox')
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-border border-b bg-surface px-3 py-2">
      <div className="flex min-w-0 gap-0.5 overflow-x-auto max-md:w-full">
        {INBOX_TABS.filter((tab) => tab !== 'groups' || mode === 'all').map((tab) => (
          <Button
            key={tab}
            type="button"
            variant="ghost"
            aria-pressed={view.tab === tab}
            onClick={() => onViewChange((current) => withTab(current, tab))}
            className="px-2.5 text-muted-foreground aria-pressed:bg-brand-muted aria-pressed:text-brand"
          >
            <TabLabel tab={tab} unreadTotal={unreadTotal} />
          </Button>
        ))}
      </div>
      <div className="flex min-w-0 flex-1 basis-96 items-center gap-2">
        <SearchInput
          value={view.search}
          onChange={(search) => onViewChange((current) => ({ ...current, search }))}
          placeholder={t('filters.search')}
          className="min-w-0 flex-1 sm:w-auto"
        />
        <AdvancedFilters mode={mode} view={view} onViewChange={onViewChange} />
        <RefreshButton refreshing={refreshing} onClick={onRefresh} />
      </div>
    </div>
  )
}

const TAB_TEXTS = {
  all: 'tabs.all',
  groups: 'tabs.groups',
  awaiting: 'tabs.awaiting',
  needs_staff: 'tabs.needsStaff',
  mine: 'tabs.mine',
  unread: 'tabs.unread',
} as const

function TabLabel({ tab, unreadTotal }: { tab: InboxTab; unreadTotal: number }): ReactNode {
  const { t } = useTexts('customer-inbox')
  return (
    <>
      {tab === 'groups' && <Users />}
      {t(TAB_TEXTS[tab])}
      {tab === 'awaiting' && (
        <span aria-hidden className="text-warning">
          •
        </span>
      )}
      {tab === 'unread' && unreadTotal > 0 && (
        <Badge variant="secondary" className="rounded-full">
          <Count value={unreadTotal} />
        </Badge>
      )}
    </>
  )
}

function AdvancedFilters({ mode, view, onViewChange }: Pick<InboxToolbarProps, 'mode' | 'view' | 'onViewChange'>) {
  const { t } = useTexts('customer-inbox')
  const { instances } = useChannelInstances()
  const channels = instances.filter(({ purpose }) => purpose === 'customer')
  const platforms = [...new Set(channels.map(({ channel_type }) => channel_type))].sort()
  const offered = channels.filter(({ channel_type }) => mode === 'all' || channel_type === 'zalo_personal')
  const count = countAdvancedFilters(view)

  const filter = <Name extends 'channelInstanceId' | 'channelType' | 'handlingMode' | 'status'>(name: Name) => ({
    value: view[name],
    onChange: (value: string) => onViewChange((current) => ({ ...current, [name]: value })),
  })

  return (
    <Popover>
      <PopoverTrigger
        render={<Button type="button" variant={count > 0 ? 'secondary' : 'outline'} aria-label={t('filters.button')} />}
      >
        <SlidersHorizontal />
        <span className="max-sm:hidden">{t('filters.button')}</span>
        {count > 0 && <Badge className="rounded-full">{count}</Badge>}
      </PopoverTrigger>
      <PopoverContent align="end" className="flex w-80 flex-col gap-3">
        <div className="flex h-control-sm items-center justify-between gap-2">
          <h3 className="font-semibold text-sm">{t('advancedFilters.title')}</h3>
          {count > 0 && (
            <Button type="button" variant="ghost" size="sm" onClick={() => onViewChange(withoutAdvancedFilters)}>
              <RotateCcw />
              {t('advancedFilters.reset')}
            </Button>
          )}
        </div>
        <SelectField
          {...filter('channelInstanceId')}
          label={t('filters.channel')}
          noneLabel={t('filters.allChannels')}
          choices={offered.map((channel) => ({ value: channel.id, label: getChannelName(channel) }))}
        />
        {mode === 'all' && (
          <SelectField
            {...filter('channelType')}
            label={t('filters.platform')}
            noneLabel={t('filters.allPlatforms')}
            choices={platforms.map((type) => ({ value: type, label: getChannelBadge(type).label }))}
          />
        )}
        <SelectField
          {...filter('handlingMode')}
          label={t('filters.mode')}
          noneLabel={t('filters.allModes')}
          choices={[
            { value: 'ai', label: t('mode.ai') },
            { value: 'human', label: t('mode.human') },
          ]}
        />
        <SelectField
          {...filter('status')}
          label={t('filters.status')}
          noneLabel={t('filters.allStatuses')}
          choices={STATUSES.map((value) => ({ value, label: t(`status.${value}`) }))}
        />
      </PopoverContent>
    </Popover>
  )
}

const STATUSES = ['eligible', 'disabled', 'stale', 'invalid', 'unknown'] as const
