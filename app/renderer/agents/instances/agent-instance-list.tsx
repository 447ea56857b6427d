import { useVirtualizer } from '@tanstack/react-virtual'
import { useRef } from 'react'
import type { ResolveContact } from '@/foundation/people/contact'
import { AgentInstanceRow } from './agent-instance-row'
import type { AgentInstance } from './use-agent-instances'

interface AgentInstanceListProps {
  instances: AgentInstance[]
  resolve: ResolveContact
  selected: string
  onSelect: (userId: string) => void
}

/** An agent that serves customers has thousands of instances: only those around the view exist. */
export function AgentInstanceList({ instances, resolve, selected, onSelect }: AgentInstanceListProps) {
  // The list is one object that changes in itself, which the compiler can't see.
  'use no memo'
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: instances.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => instances[index]?.user_id ?? index,
    estimateSize: () => 80,
    overscan: 6,
  })

  return (
    <div
      ref={scroller}
      className="max-h-72 overflow-y-auto rounded-lg border border-border bg-surface md:max-h-[65dvh]"
    >
      <ul className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ key, index, start }) => {
          const instance = instances[index]
          return (
            instance && (
              <li
                key={key}
                ref={list.measureElement}
                data-index={index}
                className="absolute inset-x-0 border-border border-b last:border-b-0"
                style={{ top: start }}
              >
                <AgentInstanceRow
                  instance={instance}
                  resolve={resolve}
                  selected={instance.user_id === selected}
                  onSelect={() => onSelect(instance.user_id)}
                />
              </li>
            )
          )
        })}
      </ul>
    </div>
  )
}
