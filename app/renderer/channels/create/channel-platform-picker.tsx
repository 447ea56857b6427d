import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { OperatorOnlyBadge } from '../api-chat/operator-only-badge'
import type { ChannelPurpose } from '../channel-instance'
import { ChannelTypeIcon } from '../channel-type-icon'
import { CHANNEL_TYPES, type ChannelType, getChannelTypeName } from '../channel-types'

const POPULAR: Record<ChannelPurpose, ChannelType[]> = {
  customer: ['webchat', 'api_chat', 'zalo_personal', 'facebook', 'instagram', 'pancake'],
  internal: ['telegram', 'zalo_personal', 'facebook'],
}

const CUSTOMER_ONLY: ChannelType[] = ['webchat', 'api_chat']

interface ChannelPlatformPickerProps {
  purpose: ChannelPurpose
  selected: string
  onSelect: (channelType: ChannelType) => void
}

/** Lets the user choose a platform, the popular ones first. */
export function ChannelPlatformPicker({ purpose, selected, onSelect }: ChannelPlatformPickerProps) {
  const { t } = useTexts('channel-create')
  const [showsAll, setShowsAll] = useState(false)
  const popular = POPULAR[purpose]
  const others = CHANNEL_TYPES.map(({ value }) => value).filter(
    (type) => !popular.includes(type) && (purpose === 'customer' || !CUSTOMER_ONLY.includes(type)),
  )
  const cards = (types: ChannelType[]) => (
    <div className="grid gap-2 sm:grid-cols-2">
      {types.map((type) => (
        <PlatformCard key={type} type={type} isSelected={type === selected} onSelect={() => onSelect(type)} />
      ))}
    </div>
  )

  return (
    <div className="flex flex-col gap-4">
      <p className="text-muted-foreground text-sm">{t(`picker.${purpose}Subtitle`)}</p>
      <h3 className="flex items-center gap-2 font-semibold text-base">
        {t('picker.popularTitle')}
        <Badge variant="info">{t('picker.recommended')}</Badge>
      </h3>
      {cards(popular)}
      <Button
        type="button"
        variant="ghost"
        className="-ml-3 w-fit"
        aria-expanded={showsAll}
        onClick={() => setShowsAll(!showsAll)}
      >
        {showsAll ? t('picker.showLess') : `${t('picker.showMore')} (${others.length})`}
        <ChevronDown className={cn('transition-transform', showsAll && 'rotate-180')} />
      </Button>
      {showsAll && cards(others)}
    </div>
  )
}

interface PlatformCardProps {
  type: ChannelType
  isSelected: boolean
  onSelect: () => void
}

function PlatformCard({ type, isSelected, onSelect }: PlatformCardProps) {
  const { t, tOr } = useTexts('channel-create')
  return (
    <button
      type="button"
      onClick={onSelect}
      data-selected={isSelected || undefined}
      className="flex min-w-0 items-center gap-3 rounded-lg border border-border bg-surface p-3 text-left transition-colors hover:border-input hover:bg-muted data-selected:border-primary"
    >
      <ChannelTypeIcon channelType={type} className="size-9" />
      <span className="flex min-w-0 flex-1 flex-col gap-0.5">
        <span className="flex flex-wrap items-center gap-1.5 font-medium text-sm">
          {getChannelTypeName(type, t)}
          {type === 'api_chat' && <OperatorOnlyBadge />}
        </span>
        <span className="line-clamp-2 text-muted-foreground text-xs">{tOr(`picker.descriptions.${type}`, '')}</span>
      </span>
    </button>
  )
}
