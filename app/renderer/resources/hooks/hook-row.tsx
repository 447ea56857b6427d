import { FlaskConical, Pencil, Trash2, Webhook } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { RowActions } from '@/foundation/ui/row-actions'
import { ListRow } from '@/foundation/ui/row-list'
import { Switch } from '@/foundation/ui/switch'
import type { HookTask } from './hook-task-dialogs'
import { HookValueBadge, SystemHookBadge } from './hook-value-badge'
import { type Hook, useToggleHook } from './use-hooks'

interface HookRowProps {
  hook: Hook
  /** The link of the row. Without it, the row opens the hook's form. */
  to?: string
  onStart: (task: HookTask) => void
}

/** A hook in a list, with its switch and actions. */
export function HookRow({ hook, to, onStart }: HookRowProps) {
  const { t } = useTexts('hooks')
  const toggle = useToggleHook()
  const builtin = hook.source === 'builtin'
  const agentCount = hook.scope === 'agent' ? (hook.agent_ids?.length ?? 0) : 0

  return (
    <ListRow
      to={to}
      onOpen={() => onStart({ kind: 'edit', hook })}
      icon={<Webhook />}
      title={hook.name || hook.event}
      details={
        <>
          {hook.name && <HookValueBadge value={hook.event} />}
          <HookValueBadge value={hook.handler_type} />
          <Badge variant="outline">{hook.scope}</Badge>
          {builtin && <SystemHookBadge />}
          {agentCount > 0 && (
            <Badge variant="outline">
              {t(agentCount === 1 ? 'table.agent' : 'table.agents', { count: agentCount })}
            </Badge>
          )}
          {hook.matcher && <code className="truncate">{hook.matcher}</code>}
        </>
      }
      actions={
        <>
          <Switch
            className="mr-2"
            checked={hook.enabled}
            onCheckedChange={(enabled) => toggle.mutate({ hookId: hook.id, enabled })}
            aria-label={t('actions.toggle')}
            title={t('actions.toggle')}
          />
          <RowActions
            actions={[
              { label: t('actions.test'), icon: FlaskConical, onSelect: () => onStart({ kind: 'test', hook }) },
              { label: t('actions.edit'), icon: Pencil, onSelect: () => onStart({ kind: 'edit', hook }) },
              {
                label: t('actions.delete'),
                icon: Trash2,
                destructive: true,
                disabledReason: builtin ? t('form.builtinReadonly') : undefined,
                onSelect: () => onStart({ kind: 'delete', hook }),
              },
            ]}
          />
        </>
      }
    />
  )
}
