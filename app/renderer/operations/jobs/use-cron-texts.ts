import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import type { CronTexts } from './cron-texts'

export function useCronTexts(): CronTexts {
  const { t } = useTexts('cron')
  // The moment of a single run is typed in the system's zone.
  const localTime = useLocalTime('system')
  return { t, localTime }
}
