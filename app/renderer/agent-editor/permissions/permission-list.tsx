import { Trash2 } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import { type ConfigPermission, FILE_WRITER, fileWriterName, permissionScopeLabel } from './permission-rules'

interface PermissionListProps {
  rules: ConfigPermission[]
  targets: HeartbeatTarget[]
  resolve: ResolveContact
  onRevoke: (rule: ConfigPermission) => unknown
}

/** The file writers by scope, followed by all other rules. */
export function PermissionList({ rules, targets, resolve, onRevoke }: PermissionListProps) {
  const { t } = useTexts('agents')
  const writers = rules.filter(({ configType }) => configType === FILE_WRITER)
  const others = rules.filter(({ configType }) => configType !== FILE_WRITER)
  const scopes = [...new Set(writers.map(({ scope }) => scope))]

  return (
    <>
      {writers.length > 0 && (
        <RuleSection title={t('permissions.fileWriters')} count={writers.length}>
          {scopes.map((scope) => (
            <Fragment key={scope}>
              <li className="wrap-anywhere bg-muted px-3 py-1.5 font-medium text-muted-foreground text-xs">
                {permissionScopeLabel(scope, targets, t)}
              </li>
              {writers
                .filter((rule) => rule.scope === scope)
                .map((rule) => (
                  <RuleRow key={rule.id} rule={rule} name={fileWriterName(rule, resolve, t)} onRevoke={onRevoke}>
                    {rule.metadata?.username && `@${rule.metadata.username}`}
                  </RuleRow>
                ))}
            </Fragment>
          ))}
        </RuleSection>
      )}
      {others.length > 0 && (
        <RuleSection title={t('permissions.configPermissions')} count={others.length}>
          {others.map((rule) => (
            <RuleRow key={rule.id} rule={rule} name={formatUserLabel(rule.userId, resolve)} onRevoke={onRevoke}>
              <code className="font-mono">{rule.configType}</code>
              <span className="wrap-anywhere">@ {permissionScopeLabel(rule.scope, targets, t)}</span>
            </RuleRow>
          ))}
        </RuleSection>
      )}
    </>
  )
}

function RuleSection({ title, count, children }: { title: string; count: number; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-2">
      <h3 className="font-medium text-sm">
        {title} <span className="text-muted-foreground tabular-nums">({count})</span>
      </h3>
      <RowList>{children}</RowList>
    </section>
  )
}

interface RuleRowProps {
  rule: ConfigPermission
  name: string
  onRevoke: PermissionListProps['onRevoke']
  /** Shown below the name. */
  children: ReactNode
}

function RuleRow({ rule, name, onRevoke, children }: RuleRowProps) {
  const { t } = useTexts('agents')
  return (
    <ListRow
      icon={
        <Badge variant={rule.permission === 'allow' ? 'success' : 'destructive'} className="min-w-11 justify-center">
          {rule.permission}
        </Badge>
      }
      title={name}
      details={children}
      actions={
        <IconButton label={`${t('permissions.revoke')}: ${name}`} onClick={() => onRevoke(rule)}>
          <Trash2 />
        </IconButton>
      }
    />
  )
}
