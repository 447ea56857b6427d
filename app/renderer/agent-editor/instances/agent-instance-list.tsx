import type { ResolveContact } from '@/foundation/people/contact'
import { VirtualList } from '@/foundation/ui/virtual-list'
import { AgentInstanceRow } from './agent-instance-row'
import type { AgentInstance } from './use-agent-instances'

interface AgentInstanceListProps {
  instances: AgentInstance[]
  resolve: ResolveContact
  selected: string
  /** Contains the users with unsaved notes. */
  edited: Record<string, unknown>
  onSelect: (userId: string) => void
}

/** Virtualized, because an agent that serves customers has thousands of instances. */
export function AgentInstanceList({ instances, resolve, selected, edited, onSelect }: AgentInstanceListProps) {
  return (
    <VirtualList
      items={instances}
      getItemKey={({ user_id }) => user_id}
      rowHeight={80}
      className="max-h-[65dvh] rounded-lg border border-border bg-surface"
      rowClassName="border-border border-b last:border-b-0"
    >
      {(instance) => (
        <AgentInstanceRow
          instance={instance}
          resolve={resolve}
          selected={instance.user_id === selected}
          isEdited={Object.hasOwn(edited, instance.user_id)}
          onSelect={() => onSelect(instance.user_id)}
        />
      )}
    </VirtualList>
  )
}
