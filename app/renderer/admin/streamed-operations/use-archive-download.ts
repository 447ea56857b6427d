import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { saveFile } from '@/foundation/files/save-file'

/** The result of an operation that creates an archive. */
export interface ArchiveResult {
  download_url?: string
  file_name?: string
}

/** Downloads a finished archive, any number of times. */
export function useArchiveDownload(result: ArchiveResult | null, defaultName: string) {
  const url = result?.download_url
  const download = useLazyQuery({
    queryFn: async (_, { http }) => {
      if (url) saveFile(result?.file_name || defaultName, await http.downloadBlob(url))
    },
    errorToast: () => 'Download failed',
  })
  return { downloadReady: !!url, download: () => download.fetch() }
}
