import type { ResolveContact } from '@/foundation/people/contact'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { LocalTime } from '@/foundation/ui/local-time'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { AgentInstance } from './use-agent-instances'

interface AgentInstanceRowProps {
  instance: AgentInstance
  resolve: ResolveContact
  selected: boolean
  isEdited: boolean
  onSelect: () => void
}

export function AgentInstanceRow({ instance, resolve, selected, isEdited, onSelect }: AgentInstanceRowProps) {
  const { t } = useTexts('agents')
  const { user_id, file_count, last_seen_at, metadata } = instance
  const name = metadata?.display_name || metadata?.chat_title || resolve(user_id)?.display_name
  return (
    <button
      type="button"
      aria-pressed={selected}
      onClick={onSelect}
      className="flex w-full min-w-0 flex-col gap-0.5 border-transparent border-l-2 px-3 py-2 text-left transition-colors hover:bg-muted focus-visible:-outline-offset-2 aria-pressed:border-primary aria-pressed:bg-brand-muted"
    >
      <span className="flex w-full items-center gap-2">
        <span className="min-w-0 flex-1 truncate font-medium text-sm">{name || user_id}</span>
        {isEdited && <StatusBadge status="warning" label={t('instances.edited')} />}
      </span>
      {name && <span className="w-full truncate font-mono text-muted-foreground text-xs">{user_id}</span>}
      {(file_count > 0 || last_seen_at) && (
        <span className="flex items-center gap-2 pt-0.5 text-muted-foreground text-xs">
          {file_count > 0 && <Badge variant="secondary">{pluralize(file_count, 'file')}</Badge>}
          <LocalTime date={last_seen_at} form="recent" />
        </span>
      )}
    </button>
  )
}

export function pluralize(count: number, noun: string): string {
  return `${count} ${noun}${count === 1 ? '' : 's'}`
}
