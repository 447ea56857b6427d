import { BookUser, QrCode, RefreshCw, Settings, Trash2 } from 'lucide-react'
import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DescribedBy } from '@/foundation/ui/described-by'
import { IconButton } from '@/foundation/ui/icon-button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { canRestart, getChannelStatusPresentation, needsReauth, resolveChannelStatus } from '../channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from '../channel-instance'
import { useChannelChanges } from '../use-channel-instances'
import { useRefetchWhileConnecting } from '../use-channels'
import { ZaloSocialSection } from './zalo-social-section'

/** The tasks of an account that open a dialog. */
export type ZaloAccountTask = 'signIn' | 'settings' | 'contacts' | 'delete'

interface ZaloAccountCardProps {
  account: ChannelInstance
  /** The status that the gateway reports, if any. */
  reported: ChannelRuntimeStatus | undefined
  canManage: boolean
  onStart: (task: ZaloAccountTask) => void
}

export function ZaloAccountCard({ account, reported, canManage, onStart }: ZaloAccountCardProps) {
  const { t } = useTexts('zalo')
  const { restartInstance } = useChannelChanges()
  const refetchWhileConnecting = useRefetchWhileConnecting()
  const titleId = useId()
  const { id, enabled, has_credentials } = account
  const status = resolveChannelStatus(reported, account)
  const look = getChannelStatusPresentation(status, enabled, t)
  const mustSignIn = needsReauth(status, account)
  const hadSession = has_credentials || reported?.failure_kind === 'auth' || reported?.remediation?.code === 'reauth'
  const canReconnect = canRestart(status, enabled)
  const connected = enabled && has_credentials && !mustSignIn && !!reported?.running && reported.state !== 'failed'

  return (
    <DescribedBy id={titleId}>
      <section
        ref={passFocusToNextRow}
        className={cn(
          'flex min-w-0 flex-col gap-3 rounded-lg border border-border bg-surface p-4',
          look.attention && look.surfaceClass,
        )}
      >
        <div className="flex items-center gap-2">
          <h2 id={titleId} className="wrap-anywhere min-w-0 font-semibold text-base">
            {account.display_name || account.name}
          </h2>
          <Badge variant={look.badgeVariant}>{look.label}</Badge>
          {!account.is_default && (
            <IconButton
              label={t('accounts.remove')}
              className="-my-1 -mr-1 ml-auto text-muted-foreground"
              onClick={() => onStart('delete')}
            >
              <Trash2 />
            </IconButton>
          )}
        </div>
        {mustSignIn ? (
          <p role="status" className="text-danger text-sm">
            {t(hadSession ? 'accounts.reloginRequired' : 'accounts.loginRequired')}
          </p>
        ) : canReconnect ? (
          <p role="status" className="text-sm text-warning">
            {t('accounts.reconnectRequired')}
          </p>
        ) : (
          enabled &&
          (status?.state === 'healthy' || status?.state === 'starting') && (
            <p className="text-muted-foreground text-sm">
              {t(status.state === 'healthy' ? 'channels:summary.connected' : 'channels:status.starting')}
            </p>
          )
        )}
        <div className="flex flex-wrap gap-2">
          <Button type="button" variant={mustSignIn ? 'default' : 'outline'} onClick={() => onStart('signIn')}>
            <QrCode />
            {t(hadSession ? 'accounts.relogin' : 'accounts.login')}
          </Button>
          {canReconnect && (
            <Button
              type="button"
              onClick={() => restartInstance.mutateAsync(id).then(refetchWhileConnecting, () => {})}
            >
              <RefreshCw />
              {t('channels:actions.reconnect')}
            </Button>
          )}
          <Button type="button" variant="outline" onClick={() => onStart('settings')}>
            <Settings />
            {t('accounts.settings')}
          </Button>
          <Button
            type="button"
            variant="outline"
            disabled={!has_credentials || mustSignIn}
            onClick={() => onStart('contacts')}
          >
            <BookUser />
            {t('contacts.load')}
          </Button>
        </div>
        <ZaloSocialSection instanceId={id} connected={connected} canManage={canManage} />
      </section>
    </DescribedBy>
  )
}
