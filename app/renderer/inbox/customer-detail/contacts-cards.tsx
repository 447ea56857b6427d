import type { ReactNode } from 'react'
import { getChannelBadge } from '@/channels/channel-badge'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { FactsCard } from '@/foundation/ui/facts'
import { CopyDetail } from '@/inbox/customers/copy-detail'
import type { Customer, CustomerContactPoint } from '@/inbox/customers/use-customers'

/** The customer's phone numbers, email addresses and chat accounts. */
export function ContactsCards({ customer }: { customer: Customer }) {
  const { t } = useTexts('customers')
  const { phones, phone, emails, email, identities } = customer
  return (
    <div className="grid items-start gap-4 md:grid-cols-2 xl:grid-cols-3">
      <FactsCard title={t('fields.phones')}>
        <ContactPoints scheme="tel" points={pointsOf(phones, phone)} />
      </FactsCard>
      <FactsCard title={t('fields.emails')}>
        <ContactPoints scheme="mailto" points={pointsOf(emails, email)} />
      </FactsCard>
      <FactsCard title={t('sections.identities')}>
        {identities?.length ? (
          <ul className="flex flex-col gap-1.5 text-sm">
            {identities.map(({ id, channel_type, display_name, external_id }) => (
              <Line key={id} copied={external_id}>
                <ShortChannelBadge channelType={channel_type} />
                <span className="truncate">{display_name || external_id}</span>
              </Line>
            ))}
          </ul>
        ) : (
          <p className="text-muted-foreground text-sm">{t('emptyChannels')}</p>
        )}
      </FactsCard>
    </div>
  )
}

/** Older records may only have a single value. */
function pointsOf(points: CustomerContactPoint[] | null | undefined, single: string | undefined) {
  if (points?.length) return points
  return single ? [{ value: single }] : []
}

function ContactPoints({ scheme, points }: { scheme: 'tel' | 'mailto'; points: CustomerContactPoint[] }) {
  const { t } = useTexts('customers')
  if (points.length === 0) return <p className="text-muted-foreground text-sm">{t('notProvided')}</p>
  return (
    <ul className="flex flex-col gap-1.5 text-sm">
      {points.map(({ value, label, is_default }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same number may be there twice
        <Line key={index} copied={value}>
          <a href={`${scheme}:${value}`} className="truncate tabular-nums hover:underline">
            {value}
          </a>
          {label && <span className="text-muted-foreground">({label})</span>}
          {is_default && <Badge variant="secondary">{t('fields.defaultBadge')}</Badge>}
        </Line>
      ))}
    </ul>
  )
}

function Line({ copied, children }: { copied: string; children: ReactNode }) {
  return (
    <li className="quiet flex min-w-0 items-center gap-2">
      {children}
      <span className="ml-auto">
        <CopyDetail value={copied} />
      </span>
    </li>
  )
}

/** The channel's short label in the platform's colors. */
export function ShortChannelBadge({ channelType }: { channelType: string }) {
  const { label, shortLabel, tint } = getChannelBadge(channelType)
  return (
    <Badge variant="outline" title={label} {...tint}>
      {shortLabel}
    </Badge>
  )
}
