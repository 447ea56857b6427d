import { User } from 'lucide-react'

/** A user's picture. It is loaded without a referrer, so that its host doesn't learn where it is shown. */
export function ZaloAvatar({ url }: { url?: string }) {
  const frame = 'flex size-8 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground'
  return url ? (
    <img src={url} alt="" loading="lazy" referrerPolicy="no-referrer" className={`${frame} object-cover`} />
  ) : (
    <span aria-hidden className={frame}>
      <User className="size-4" />
    </span>
  )
}
