import { useReading } from '@/foundation/data/use-reading'
import { saveFile } from '@/foundation/files/save-file'

/** What an operation that makes an archive reports at its end. */
export interface ArchiveResult {
  download_url?: string
  file_name?: string
}

/** Saves a finished archive, as often as wanted. */
export function useArchiveDownload(result: ArchiveResult | null, defaultName: string) {
  const address = result?.download_url
  const download = useReading({
    read: async (_, { http }) => {
      if (address) saveFile(result?.file_name || defaultName, await http.downloadBlob(address))
    },
    failed: () => 'Download failed',
  })
  return { downloadReady: !!address, download: () => download.start() }
}
