import { cn } from '@/foundation/ui/cn'

/** A tile with the first letter of the workspace's name. */
export function WorkspaceBadge({ name, small }: { name: string; small?: boolean }) {
  return (
    <span
      aria-hidden
      className={cn(
        'flex shrink-0 items-center justify-center rounded-md bg-brand-muted font-semibold text-brand uppercase',
        small ? 'size-5 rounded-sm text-xs' : 'size-7 text-sm',
      )}
    >
      {Array.from(name.trim())[0]}
    </span>
  )
}
