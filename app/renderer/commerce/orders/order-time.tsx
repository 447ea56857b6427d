import { zoneOf } from '@/foundation/format/time-zones'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** A moment in the language of the interface, "-" for what is none. */
export function OrderTime({ time }: { time: string | undefined }) {
  const { language } = useTexts('orders')
  const zone = useUiStore((state) => state.timezone)
  const date = new Date(time ?? '')
  if (Number.isNaN(date.getTime())) return '-'
  const text = date.toLocaleString(language === 'vi' ? 'vi-VN' : 'en-US', {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    timeZone: zoneOf(zone),
  })
  return <time dateTime={date.toISOString()}>{text}</time>
}
