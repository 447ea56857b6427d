import { useState } from 'react'
import { cn } from '@/foundation/ui/cn'

interface PersonAvatarProps {
  /** An image URL on any host. */
  picture?: string
  /** Shown if there is no picture or it can't be loaded. */
  initials: string
  className?: string
}

/** Hidden from screen readers, since the name is always shown beside it. */
export function PersonAvatar({ picture, initials, className }: PersonAvatarProps) {
  const [failed, setFailed] = useState<string>()
  return (
    <span
      aria-hidden
      className={cn(
        'flex size-9 shrink-0 select-none items-center justify-center overflow-hidden rounded-full bg-muted font-medium text-muted-foreground text-sm',
        className,
      )}
    >
      {picture && picture !== failed ? (
        <img
          src={picture}
          alt=""
          loading="lazy"
          referrerPolicy="no-referrer"
          className="size-full object-cover"
          onError={() => setFailed(picture)}
        />
      ) : (
        initials
      )}
    </span>
  )
}

/** The first letters of the first two words. */
export function initialsOf(name: string): string {
  const words = name.trim().split(/\s+/).slice(0, 2)
  return (
    words
      .map((word) => [...word][0] ?? '')
      .join('')
      .toLocaleUpperCase() || '?'
  )
}
