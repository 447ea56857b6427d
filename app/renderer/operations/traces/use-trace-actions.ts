import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { saveFile } from '@/foundation/files/save-file'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Trace } from './trace'

/** Downloads a complete trace as a compressed JSON file. */
export function useExportTrace() {
  const { t } = useTexts('traces')
  return useLazyQuery({
    queryFn: async (id: string, { http }) =>
      saveFile(`trace-${id.slice(0, 8)}.json.gz`, await http.fetchBlob(`/v1/traces/${pathSegment(id)}/export`)),
    errorToast: t('detail.exportFailed'),
  })
}

/** Stops an active run. */
export function useStopRun() {
  const { t } = useTexts('traces')
  return useAppMutation({
    mutationFn: ({ session_key: sessionKey, run_id: runId }: Trace, { ws }) =>
      ws.call<StopResponse | undefined>('chat.abort', { sessionKey, runId }),
    invalidates: [queryKeys.traces.all],
    successToast: (response) => {
      const outcome = OUTCOMES.find(([flag]) => response?.[flag])
      const [flag, show] = outcome ?? ['failed', toast.error]
      show(t(`stopRun.${flag}`))
      return undefined
    },
    errorToast: t('stopRun.failed'),
  })
}

/** The first flag that is set in the response determines the toast. */
const OUTCOMES = [
  ['stopped', toast.success],
  ['forced', toast.warning],
  ['alreadyAborting', toast.info],
  ['unauthorized', toast.error],
  ['notFound', toast.info],
] as const

type StopResponse = Partial<Record<(typeof OUTCOMES)[number][0], boolean>>
