import { BookCheck, BookPlus, RotateCw } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import type { KnowledgeRegistration, MediaItem } from '../chat-message'

/** Adds a file to the knowledge base; `annotation` is the text of its message. The button is busy until it resolves. */
export type AddMediaToKnowledge = (item: MediaItem, annotation: string) => Promise<void>

/** Only files that the server stores under a UUID can be added. */
function canAddToKnowledge(item: MediaItem, teamId: string | undefined): boolean {
  return Boolean(teamId) && item.status === 'available' && STORED_ID.test(item.id)
}

const STORED_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

interface AddToKnowledgeButtonProps {
  item: MediaItem
  teamId?: string
  annotation?: string
  onAdd?: AddMediaToKnowledge
  /** For hiding the label where space is limited. The icon still shows the state. */
  labelClassName?: string
  className?: string
}

/** Renders nothing for files that can't be added. */
export function AddToKnowledgeButton({
  item,
  teamId,
  annotation,
  onAdd,
  labelClassName,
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
      title={item.knowledgeRegistration?.errorMessage || label}
      className={cn('pointer-coarse:min-w-11', className)}
      onClick={() => onAdd(item, annotation?.trim() ?? '')}
    >
      <StateIcon state={state} />
      <span className={labelClassName}>{label}</span>
    </Button>
  )
}

function StateIcon({ state }: { state: KnowledgeRegistration['state'] }) {
  switch (state) {
    case 'adding':
    case 'processing':
      return <Spinner />
    case 'already':
      return <BookCheck aria-hidden />
    case 'error':
      return <RotateCw aria-hidden />
    default:
      return <BookPlus aria-hidden />
  }
}
