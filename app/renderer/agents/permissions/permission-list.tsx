import { Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { IconButton } from '@/foundation/ui/icon-button'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import { type ConfigPermission, FILE_WRITER, fileWriterName, permissionScopeLabel } from './permission-rules'

interface PermissionListProps {
  rules: ConfigPermission[]
  targets: HeartbeatTarget[]
  resolve: ResolveContact
  onRevoke: (rule: ConfigPermission) => void
}

/** File writers by where they may write, then everybody else's rules. */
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
            <div key={scope}>
              <h4 className="wrap-anywhere border-border border-b bg-background px-4 py-1.5 font-medium text-muted-foreground text-xs">
                {permissionScopeLabel(scope, targets, t)}
              </h4>
              <ul className="divide-y divide-border">
                {writers
                  .filter((rule) => rule.scope === scope)
                  .map((rule) => (
                    <RuleRow key={rule.id} rule={rule} name={fileWriterName(rule, resolve, t)} onRevoke={onRevoke}>
                      {rule.metadata?.username && <span className="truncate"> @{rule.metadata.username}</span>}
                    </RuleRow>
                  ))}
              </ul>
            </div>
          ))}
        </RuleSection>
      )}
      {others.length > 0 && (
        <RuleSection title={t('permissions.configPermissions')} count={others.length}>
          <ul className="divide-y divide-border">
            {others.map((rule) => (
              <RuleRow key={rule.id} rule={rule} name={formatUserLabel(rule.userId, resolve)} onRevoke={onRevoke}>
                <code className="font-mono text-xs">{rule.configType}</code>
                <span className="wrap-anywhere">@ {permissionScopeLabel(rule.scope, targets, t)}</span>
              </RuleRow>
            ))}
          </ul>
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
      <div className="divide-y divide-border overflow-hidden rounded-lg border border-border bg-surface">
        {children}
      </div>
    </section>
  )
}

interface RuleRowProps {
  rule: ConfigPermission
  name: string
  onRevoke: (rule: ConfigPermission) => void
  /** What follows the name. */
  children: ReactNode
}

function RuleRow({ rule, name, onRevoke, children }: RuleRowProps) {
  const { t } = useTexts('agents')
  return (
    <li className="flex min-h-11 items-center gap-3 px-4 py-1.5">
      <Badge variant={rule.permission === 'allow' ? 'success' : 'destructive'} className="min-w-11 justify-center">
        {rule.permission}
      </Badge>
      <span className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2 text-muted-foreground text-sm">
        <span className="wrap-anywhere text-foreground">{name}</span>
        {children}
      </span>
      <IconButton
        label={`${t('permissions.revoke')}: ${name}`}
        className="text-muted-foreground"
        onClick={() => onRevoke(rule)}
      >
        <Trash2 />
      </IconButton>
    </li>
  )
}
