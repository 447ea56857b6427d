import { UserSearch } from 'lucide-react'
import { type SyntheticEvent, useState } from 'react'
import { TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { ZaloFoundUser } from './friend-request'
import { useFriends } from './use-friends'
import { ZaloAvatar } from './zalo-avatar'
import { ZaloFriendRequestsPanel } from './zalo-friend-requests-panel'

interface ZaloSocialSectionProps {
  instanceId: string
  /** The account is signed in and running. */
  connected: boolean
  canManage: boolean
}

/** Finds users by phone number and sends them friend requests on behalf of the account. */
export function ZaloSocialSection({ instanceId, connected, canManage }: ZaloSocialSectionProps) {
  const { t } = useTexts('zalo')
  const canOperate = canManage && connected
  const [typed, setTyped] = useState<Typed>({ phone: '', messages: {} })
  return (
    <div className="flex flex-col gap-3 border-border border-t pt-3">
      <div>
        <h3 className="font-medium text-sm">{t('social.title')}</h3>
        {!canOperate && (
          <p className="text-muted-foreground text-xs">{t(canManage ? 'social.connectFirst' : 'social.adminOnly')}</p>
        )}
      </div>
      {/* The keys reset both parts when the account connects or disconnects, so that pending results are ignored. */}
      <FindPerson
        key={`find ${canOperate}`}
        instanceId={instanceId}
        disabled={!canOperate}
        typed={typed}
        onType={(next) => setTyped({ ...typed, ...next })}
      />
      <ZaloFriendRequestsPanel key={`requests ${canOperate}`} instanceId={instanceId} disabled={!canOperate} />
    </div>
  )
}

/** The input is kept when the account connects or disconnects. */
interface Typed {
  phone: string
  /** By user id. */
  messages: Record<string, string>
}

interface FindPersonProps {
  instanceId: string
  disabled: boolean
  typed: Typed
  onType: (next: Partial<Typed>) => void
}

function FindPerson({ instanceId, disabled, typed, onType }: FindPersonProps) {
  const { t } = useTexts('zalo')
  const { find } = useFriends(instanceId)
  const { phone, messages } = typed
  const person = find.data

  function search(event: SyntheticEvent) {
    event.preventDefault()
    void find.fetch(phone.trim())
  }

  return (
    <>
      <form onSubmit={search} className="flex items-end gap-2">
        <TextField
          type="tel"
          inputMode="tel"
          maxLength={64}
          label={t('social.phone')}
          value={phone}
          disabled={disabled || find.isFetching}
          onChange={(next) => {
            onType({ phone: next })
            find.reset()
          }}
          className="min-w-0 flex-1"
        />
        <Button type="submit" variant="outline" disabled={disabled || !phone.trim()} loading={find.isFetching}>
          <UserSearch />
          {t('social.find')}
        </Button>
      </form>
      {person === null && (
        <p role="status" className="text-muted-foreground text-sm">
          {t('social.notFound')}
        </p>
      )}
      {person && (
        <FoundPerson
          key={person.uid}
          instanceId={instanceId}
          person={person}
          message={messages[person.uid] ?? ''}
          onMessage={(message) => onType({ messages: { ...messages, [person.uid]: message } })}
        />
      )}
    </>
  )
}

interface FoundPersonProps {
  instanceId: string
  person: ZaloFoundUser
  message: string
  onMessage: (message: string) => void
}

function FoundPerson({ instanceId, person, message, onMessage }: FoundPersonProps) {
  const { t } = useTexts('zalo')
  const { invite, accept } = useFriends(instanceId)
  const confirmation = useDialog<'send' | 'accept'>()
  const isSending = confirmation.subject === 'send'
  return (
    <div className="flex flex-col gap-3 rounded-md border border-border p-3">
      <p className="flex items-center gap-2 font-medium text-sm">
        <ZaloAvatar url={person.avatar} />
        {person.name}
      </p>
      <TextField label={t('social.message')} maxLength={1000} value={message} onChange={onMessage} />
      <div className="flex flex-wrap gap-2">
        <Button type="button" size="sm" onClick={() => confirmation.open('send')}>
          {t('social.send')}
        </Button>
        <Button type="button" variant="outline" size="sm" onClick={() => confirmation.open('accept')}>
          {t('social.accept')}
        </Button>
      </div>
      <p className="text-muted-foreground text-xs">{t('social.acceptHint')}</p>
      <ConfirmDialog
        {...confirmation.dialog}
        title={t(isSending ? 'social.confirmSend' : 'social.confirmAccept', { name: person.name })}
        onConfirm={() =>
          isSending
            ? invite.mutateAsync({ userId: person.uid, message: message.trim() })
            : accept.mutateAsync(person.uid)
        }
      />
    </div>
  )
}
