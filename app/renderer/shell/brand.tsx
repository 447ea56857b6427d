import { cn } from '@/foundation/ui/cn'

/** The logo, followed by the product's name unless `compact`. */
export function Brand({ compact }: { compact?: boolean }) {
  return (
    <span className="flex items-center gap-2.5">
      <BrandMark className="size-6" />
      {!compact && <span className="font-semibold text-base tracking-[-0.015em]">Tavelmir</span>}
    </span>
  )
}

export function BrandMark({ className }: { className?: string }) {
  return (
    <svg viewBox="0 0 32 32" aria-hidden="true" className={cn('shrink-0', className)}>
      <rect width="32" height="32" rx="8" className="fill-primary" />
      <path
        d="M8 10.5h16M16 10.5v7.5a4.5 4.5 0 0 0 4.5 4.5"
        className="stroke-primary-foreground"
        fill="none"
        strokeWidth="3.2"
        strokeLinecap="round"
      />
      <circle cx="10.6" cy="20.9" r="2.1" className="fill-primary-foreground" />
    </svg>
  )
}
