import { ShieldCheck } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Disclosure } from '@/foundation/ui/disclosure'

const ALL_MEMBERS = 'Range: All members'

/** The permissions that the platform's app needs, some of them with a note. */
const CHANNEL_REQUIRED_SCOPES: Record<string, [scope: string, note?: string][] | undefined> = {
  feishu: [
    ['application:application:self_manage'],
    ['application:bot.menu:write'],
    ['cardkit:card:read'],
    ['cardkit:card:write'],
    ['contact:contact.base:readonly', ALL_MEMBERS],
    ['contact:user.base:readonly', ALL_MEMBERS],
    ['contact:user.employee_id:readonly', ALL_MEMBERS],
    ['event:ip_list'],
    ['im:chat.members:bot_access'],
    ['im:chat.members:read', 'Required for list_group_members tool'],
    ['im:message'],
    ['im:message.group_at_msg:readonly'],
    ['im:message.p2p_msg:readonly'],
    ['im:message:readonly'],
    ['im:message:send_as_bot'],
    ['im:resource'],
  ],
}

export function RequiredScopesNotice({ channelType }: { channelType: string }) {
  const { t } = useTexts('channel-create')
  const scopes = CHANNEL_REQUIRED_SCOPES[channelType]
  if (!scopes) return null
  return (
    <Alert tone="warning" icon={<ShieldCheck />} className="py-1.5 [&>span]:h-7">
      <Disclosure label={t('scopes.title')}>
        <div className="flex flex-col gap-2 pb-1 text-foreground">
          <p>{t('scopes.description')}</p>
          <ul className="grid gap-x-6 gap-y-1 text-xs">
            {scopes.map(([scope, note]) => (
              <li key={scope}>
                <code>{scope}</code>
                {note && <span className="text-muted-foreground"> — {note}</span>}
              </li>
            ))}
          </ul>
          <p>{t('scopes.publishReminder')}</p>
        </div>
      </Disclosure>
    </Alert>
  )
}
