import { User } from 'lucide-react'

/** Somebody's picture, fetched without telling from where. */
export function ZaloAvatar({ address }: { address?: string }) {
  const frame = 'flex size-8 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground'
  return address ? (
    <img src={address} alt="" loading="lazy" referrerPolicy="no-referrer" className={`${frame} object-cover`} />
  ) : (
    <span aria-hidden className={frame}>
      <User className="size-4" />
    </span>
  )
}
