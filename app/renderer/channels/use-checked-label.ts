import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTickingText } from '@/foundation/hooks/use-ticking-text'
import { useTexts } from '@/foundation/texts/use-texts'
import type { ChannelRuntimeStatus } from './channel-instance'

/** A text such as "Checked 5 minutes ago", or an empty one if the channel wasn't checked yet. */
export function useCheckedLabel(status: ChannelRuntimeStatus | null | undefined): string {
  const { t } = useTexts('channels')
  const localTime = useLocalTime()
  const value = useTickingText(() => localTime(status?.checked_at, 'weeks'))
  return value && t('detail.checkedRelative', { value })
}
