import { Forward, MapPin, Reply, Video } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'

export function ForwardNotice({ from, date }: { from: string; date: string }) {
  const { t } = useTexts('common')
  return (
    <p className="flex items-start gap-1.5 rounded-md bg-warning-muted px-2.5 py-1.5 text-sm text-warning">
      <Forward aria-hidden className="mt-0.5 size-3.5 shrink-0" />
      <span className="min-w-0 break-words">
        {t('forwardedFrom')} <strong>{from}</strong>
        {date && ` · ${date}`}
      </span>
    </p>
  )
}

export function ReplyQuote({ sender, body }: { sender: string; body: string }) {
  const { t } = useTexts('common')
  return (
    <div className="rounded-r-md border-border-strong border-l-2 bg-muted px-2.5 py-1.5 text-muted-foreground text-sm">
      <p className="flex items-center gap-1.5 font-medium text-xs">
        <Reply aria-hidden className="size-3.5 shrink-0" />
        {t('replyingTo')} {sender}
      </p>
      <p className="mt-0.5 line-clamp-3 whitespace-pre-wrap break-words">{body}</p>
    </div>
  )
}

export function LocationChip({ lat, lng }: { lat: string; lng: string }) {
  return (
    <span className="inline-flex items-center gap-1.5 self-start rounded-md border border-success-border bg-success-muted px-2 py-1 text-sm text-success tabular-nums">
      <MapPin aria-hidden className="size-3.5" />
      {lat}, {lng}
    </span>
  )
}

export function VideoNoticeChip({ content }: { content: string }) {
  return (
    <span className="inline-flex items-center gap-1.5 self-start rounded-md bg-muted px-2 py-1 text-muted-foreground text-sm">
      <Video aria-hidden className="size-3.5 shrink-0" />
      {content.replace(/^\[|\]$/g, '')}
    </span>
  )
}
