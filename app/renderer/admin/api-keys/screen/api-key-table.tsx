import { Ban, Building2, KeyRound, Server, ShieldCheck, User } from 'lucide-react'
import { serverTime } from '@/foundation/connection/server-clock'
import { useRights } from '@/foundation/session/use-rights'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { IconButton } from '@/foundation/ui/icon-button'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { type ApiKey, getApiKeyPrincipal, getApiKeyStatus, shortScope } from '../api-key'

interface ApiKeyTableProps {
  keys: ApiKey[]
  isAdmin: boolean
  onRevoke: (key: ApiKey) => void
}

export function ApiKeyTable({ keys, isAdmin, onRevoke }: ApiKeyTableProps) {
  const { t } = useTexts('api-keys')
  const showsTenant = useRights().isOwner && isAdmin
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('columns.name')}</TableHead>
          <TableHead>{t('columns.scopes')}</TableHead>
          <TableHead>{t('columns.principal')}</TableHead>
          <TableHead>{t('columns.purpose')}</TableHead>
          {showsTenant && <TableHead>{t('columns.tenant')}</TableHead>}
          <TableHead>{t('columns.status')}</TableHead>
          <TableHead>{t('columns.expiry')}</TableHead>
          <TableHead>{t('columns.lastUsed')}</TableHead>
          <TableHead actions>{t('columns.actions')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {keys.map((key) => (
          <ApiKeyRow key={key.id} apiKey={key} showsTenant={showsTenant} onRevoke={() => onRevoke(key)} />
        ))}
      </TableBody>
    </Table>
  )
}

const PRINCIPAL_ICONS = { user: User, system: Server, tenant: Building2 }

function ApiKeyRow(props: { apiKey: ApiKey; showsTenant: boolean; onRevoke: () => void }) {
  const { apiKey, showsTenant, onRevoke } = props
  const { t } = useTexts('api-keys')
  const principal = getApiKeyPrincipal(apiKey)
  const PrincipalIcon = PRINCIPAL_ICONS[principal]
  const { status, variant } = getApiKeyStatus(apiKey)
  return (
    <TableRow>
      <TableCell>
        <div className="flex items-center gap-2.5">
          <KeyRound aria-hidden className="size-4 shrink-0 text-muted-foreground" />
          <div className="min-w-0">
            <span title={apiKey.name} className="wrap-anywhere block font-medium not-stacked:line-clamp-2">
              {apiKey.name}
            </span>
            <code className="block font-mono text-muted-foreground text-xs">{apiKey.prefix}...***</code>
          </div>
        </div>
      </TableCell>
      <TableCell>
        <div className="flex flex-wrap gap-1">
          {apiKey.scopes?.map((scope) => (
            <Badge key={scope} variant="secondary" className="font-mono">
              {shortScope(scope)}
            </Badge>
          ))}
        </div>
      </TableCell>
      <TableCell>
        <Badge variant="outline">
          <PrincipalIcon />
          {t(`principal.${principal}`)}
        </Badge>
      </TableCell>
      <TableCell>
        <Badge variant="secondary">
          <ShieldCheck />
          {t('purpose.gateway')}
        </Badge>
      </TableCell>
      {showsTenant && (
        <TableCell>
          <TenantBadge id={apiKey.tenant_id} />
        </TableCell>
      )}
      <TableCell>
        <Badge variant={variant}>{t(`status.${status}`)}</Badge>
      </TableCell>
      <TableCell>
        <Moment time={apiKey.expires_at} none={t('never')} />
      </TableCell>
      <TableCell>
        <Moment time={apiKey.last_used_at} none={t('neverUsed')} />
      </TableCell>
      <TableActions>
        {!apiKey.revoked && (
          <IconButton label={t('revoke.confirmLabel')} className="text-danger" onClick={onRevoke}>
            <Ban />
          </IconButton>
        )}
      </TableActions>
    </TableRow>
  )
}

function TenantBadge({ id }: { id: string | undefined }) {
  const { t } = useTexts('api-keys')
  const { tenants } = useTenants()
  const name = id
    ? (tenants.find((tenant) => tenant.id === id)?.name ?? t('tenantBadgeUnknown'))
    : t('tenantBadgeSystem')
  return (
    <Badge variant="outline">
      <Building2 />
      <span className="truncate">{name}</span>
    </Badge>
  )
}

function Moment({ time, none }: { time: string | null | undefined; none: string }) {
  const isAhead = Date.parse(time ?? '') > serverTime()
  return (
    <LocalTime
      date={time}
      form={isAhead ? 'smart' : 'relative'}
      none={<span className="text-muted-foreground">{none}</span>}
    />
  )
}
