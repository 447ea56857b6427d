import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { ZaloFriendRequest } from './friend-request'
import { type RequestKind, useFriendRequests, useFriends } from './use-friends'
import { ZaloAvatar } from './zalo-avatar'

/** The account's friend requests. They load when the user expands them. */
export function ZaloFriendRequestsPanel({ instanceId, disabled }: { instanceId: string; disabled: boolean }) {
  const { t } = useTexts('zalo')
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="flex flex-col gap-2 border-border border-t pt-3">
      <div className="flex items-start justify-between gap-3">
        <div>
          <h3 className="font-medium text-sm">{t('requests.title')}</h3>
          <p className="text-muted-foreground text-xs">{t('requests.description')}</p>
        </div>
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={disabled}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {t(isOpen ? 'requests.hide' : 'requests.show')}
        </Button>
      </div>
      {isOpen && (
        <Tabs defaultValue="incoming" className="gap-2">
          <TabsList>
            <TabsTrigger value="incoming">{t('requests.incoming')}</TabsTrigger>
            <TabsTrigger value="outgoing">{t('requests.outgoing')}</TabsTrigger>
          </TabsList>
          <TabsContent value="incoming">
            <Requests instanceId={instanceId} kind="incoming" />
          </TabsContent>
          <TabsContent value="outgoing">
            <Requests instanceId={instanceId} kind="outgoing" />
          </TabsContent>
        </Tabs>
      )}
    </div>
  )
}

function Requests({ instanceId, kind }: { instanceId: string; kind: RequestKind }) {
  const { t } = useTexts('zalo')
  const query = useFriendRequests(instanceId, kind)
  const { accept } = useFriends(instanceId)
  const confirmation = useDialog<ZaloFriendRequest>()
  const isIncoming = kind === 'incoming'
  const nameOf = (request?: ZaloFriendRequest) => request?.displayName || t('requests.unknownUser')
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center justify-end gap-2 text-muted-foreground text-xs tabular-nums">
        {query.data?.length}
        <RefreshButton refreshing={query.isFetching} variant="ghost" onClick={() => query.refetch()} />
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={2} />}
        errorTitle={() => t(isIncoming ? 'requests.loadIncomingError' : 'requests.loadOutgoingError')}
        isEmpty={(requests) => requests.length === 0}
        empty={
          <p className="text-muted-foreground text-sm">
            {t(isIncoming ? 'requests.emptyIncoming' : 'requests.emptyOutgoing')}
          </p>
        }
      >
        {(requests) => (
          <RowList className="max-h-80 overflow-y-auto">
            {requests.map((request) => (
              <ListRow
                key={request.userId}
                icon={<ZaloAvatar url={request.avatar} />}
                title={nameOf(request)}
                details={
                  <>
                    {request.zaloName && <span>{request.zaloName}</span>}
                    {request.message && <span className="wrap-anywhere">{request.message}</span>}
                    {request.time !== undefined && request.time >= MIN_REQUEST_TIME && (
                      <LocalTime date={request.time} />
                    )}
                  </>
                }
                status={!isIncoming && <Badge variant="secondary">{t('requests.pending')}</Badge>}
                actions={
                  isIncoming && (
                    <Button type="button" variant="outline" size="sm" onClick={() => confirmation.open(request)}>
                      {t('requests.accept')}
                    </Button>
                  )
                }
              />
            ))}
          </RowList>
        )}
      </DataState>
      <ConfirmDialog
        {...confirmation.dialog}
        title={t('requests.confirmAccept', { name: nameOf(confirmation.subject) })}
        onConfirm={() => confirmation.subject && accept.mutateAsync(confirmation.subject.userId)}
      />
    </div>
  )
}

/** Zalo didn't exist before, so earlier times are invalid. */
const MIN_REQUEST_TIME = Date.UTC(2010)
