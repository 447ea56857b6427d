import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { TONE_BADGE_CLASSES, type Tone } from '@/foundation/ui/tone'

const TONES: Record<string, Tone> = { allow: 'success', block: 'danger', error: 'warning', timeout: 'neutral' }

/** The decision of a hook. An unknown one is shown as it is. */
export function HookDecisionBadge({ decision }: { decision: string | null | undefined }) {
  const { tOr } = useTexts('hooks')
  if (!decision) return '—'
  return (
    <span
      className={cn(
        'inline-flex h-5 items-center whitespace-nowrap rounded-full border px-2 font-medium text-xs',
        TONE_BADGE_CLASSES[TONES[decision] ?? 'neutral'],
      )}
    >
      {tOr(`decision.${decision}`, decision)}
    </span>
  )
}
