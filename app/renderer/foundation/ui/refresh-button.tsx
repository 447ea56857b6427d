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
 * Refetches all data on screen. Pass `onClick` to refetch only a part of it. The icon spins for a minimum time, so that
 * the click has a visible effect.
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
      // Not a `Tooltip`, whose code would delay the first screen.
      title={t('refresh')}
      disabled={disabled || spinning}
      onClick={() => void cache.invalidateQueries()}
      {...props}
    >
      <RefreshCw className={cn(spinning && 'animate-spin')} />
    </Button>
  )
}
