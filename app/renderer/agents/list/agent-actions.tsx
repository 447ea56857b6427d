import { Copy, RotateCw, Trash2 } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import type { RowAction } from '@/foundation/ui/row-actions'
import type { Agent } from '../agent'

/** The callbacks of an agent in the list. Buttons show that a promise is pending. The promises never reject. */
export interface AgentCallbacks {
  onOpen: () => void
  onResummon: () => Promise<void>
  onDuplicate: () => Promise<void>
  onDelete: () => void
}

/** The actions of an agent, for both its card and its row. */
export function useAgentActions(agent: Agent, { onResummon, onDuplicate, onDelete }: AgentCallbacks): RowAction[] {
  const { t } = useTexts('agents')
  return [
    ...(agent.status === 'summon_failed' ? [{ label: t('card.reimport'), icon: RotateCw, onSelect: onResummon }] : []),
    { label: t('card.duplicate'), icon: Copy, onSelect: onDuplicate },
    {
      label: t('common:delete'),
      icon: Trash2,
      destructive: true,
      disabledReason: agent.is_default ? t('card.cannotDeleteDefault') : undefined,
      onSelect: onDelete,
    },
  ]
}
