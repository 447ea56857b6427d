import { FlaskConical, Pencil, Trash2, Webhook } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { IconButton } from '@/foundation/ui/icon-button'
import { Switch } from '@/foundation/ui/switch'
import { HookValueBadge, SystemHookBadge } from './hook-value-badge'
import type { Hook } from './use-hooks'

export interface HookRowProps {
  hook: Hook
  onClick: () => void
  /** Gets the new state. The switch moves when `hook` does. */
  onToggle: (enabled: boolean) => void
  onTest: () => void
  onEdit: () => void
  onDelete: () => void
}

/** One hook in a list: what it is at a glance, its switch, and what can be done with it. */
export function HookRow({ hook, onClick, onToggle, onTest, onEdit, onDelete }: HookRowProps) {
  const { t } = useTexts('hooks')
  const builtin = hook.source === 'builtin'
  const agentCount = hook.scope === 'agent' ? (hook.agent_ids?.length ?? 0) : 0

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 rounded-lg border border-border bg-surface p-3 sm:flex-nowrap">
      <IconButton label={t('actions.open')} variant="secondary" onClick={onClick} className="max-sm:hidden">
        <Webhook />
      </IconButton>
      <button
        type="button"
        onClick={onClick}
        className="flex min-w-0 flex-1 flex-col gap-1.5 rounded-md text-left max-sm:basis-full"
      >
        {hook.name && <span className="truncate font-medium text-sm">{hook.name}</span>}
        <span className="flex flex-wrap items-center gap-1.5">
          <HookValueBadge value={hook.event} />
          <HookValueBadge value={hook.handler_type} />
          <Badge variant="outline">{hook.scope}</Badge>
          {builtin && <SystemHookBadge />}
          {agentCount > 0 && (
            <Badge variant="outline">
              {t(agentCount === 1 ? 'table.agent' : 'table.agents', { count: agentCount })}
            </Badge>
          )}
        </span>
        {hook.matcher && <code className="truncate text-muted-foreground text-xs">{hook.matcher}</code>}
      </button>
      <div className="ml-auto flex items-center gap-1">
        <Switch
          className="mr-2"
          checked={hook.enabled}
          onCheckedChange={onToggle}
          aria-label={t('actions.toggle')}
          title={t('actions.toggle')}
        />
        <IconButton label={t('actions.test')} onClick={onTest}>
          <FlaskConical />
        </IconButton>
        <IconButton label={t('actions.edit')} onClick={onEdit}>
          <Pencil />
        </IconButton>
        <IconButton
          label={t('actions.delete')}
          disabledReason={builtin ? t('form.builtinReadonly') : undefined}
          onClick={onDelete}
        >
          <Trash2 />
        </IconButton>
      </div>
    </div>
  )
}
