import { BookPlus } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import type { MediaItem } from '../chat-message'

/** Called with an item and what the conversation says about it. */
export type AddMediaToKnowledge = (item: MediaItem, annotation: string) => void

/** Only files that the server keeps under an id of its own can be added. */
export function canAddToKnowledge(item: MediaItem, teamId: string | undefined): boolean {
  return Boolean(teamId) && item.status === 'available' && STORED_ID.test(item.id)
}

const STORED_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

interface AddToKnowledgeButtonProps {
  item: MediaItem
  teamId?: string
  annotation?: string
  onAdd?: AddMediaToKnowledge
  /** Leaves only the icon where there is little room. */
  isShort?: boolean
  className?: string
}

/** Nothing for an item that can't be added. */
export function AddToKnowledgeButton({
  item,
  teamId,
  annotation,
  onAdd,
  isShort,
  className,
}: AddToKnowledgeButtonProps) {
  const { t } = useTexts('chat')
  if (!onAdd || !canAddToKnowledge(item, teamId)) return null
  const state = item.knowledgeRegistration?.state ?? 'idle'
  const label = t(`knowledgeAction.state.${state === 'error' ? 'retry' : state}`)
  return (
    <Button
      type="button"
      size="xs"
      variant={state === 'already' ? 'secondary' : state === 'error' ? 'outline' : 'ghost'}
      disabled={state === 'adding' || state === 'processing'}
      aria-label={label}
      title={item.knowledgeRegistration?.errorMessage}
      className={className}
      onClick={() => onAdd(item, annotation?.trim() ?? '')}
    >
      <BookPlus aria-hidden />
      <span className={cn(isShort && 'max-sm:hidden')}>{label}</span>
    </Button>
  )
}
