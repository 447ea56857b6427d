import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import type { CronTexts } from './cron-texts'

export function useCronTexts(): CronTexts {
  const { t } = useTexts('cron')
  // The form for a one-time run uses the system's time zone, so all times are shown in it.
  const localTime = useLocalTime('system')
  return { t, localTime }
}
