import { useQueryClient } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook } from './button'
import { cn } from './cn'

interface RefreshButtonProps extends Omit<ComponentProps<'button'>, 'children'>, ButtonLook {
  refreshing: boolean
}

/**
 * Reads again all that is on screen, whatever data it comes from; with an `onClick`, the part that this reads.
 * Its icon spins long enough to be seen.
 */
export function RefreshButton({ refreshing, disabled, ...props }: RefreshButtonProps) {
  const { t } = useTexts('common')
  const cache = useQueryClient()
  const spinning = useMinLoading(refreshing)
  return (
    <Button
      type="button"
      variant="outline"
      size="icon"
      aria-label={t('refresh')}
      // Not by the kit's tooltip, whose code is too heavy for the dashboard's first screen.
      title={t('refresh')}
      disabled={disabled || spinning}
      onClick={() => void cache.invalidateQueries()}
      {...props}
    >
      <RefreshCw className={cn(spinning && 'animate-spin')} />
    </Button>
  )
}
