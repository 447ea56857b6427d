import { useHttp } from '@/foundation/connection/use-ws'
import { saveFile } from '@/foundation/files/save-file'
import { toast } from '@/foundation/session/toast-store'

/** What an operation that makes an archive reports at its end. */
export interface ArchiveResult {
  download_url?: string
  file_name?: string
}

/** Saves a finished archive, as often as wanted. */
export function useArchiveDownload(result: ArchiveResult | null, defaultName: string) {
  const http = useHttp()
  const address = result?.download_url
  return {
    downloadReady: !!address,
    download: async () => {
      if (!address) return
      try {
        saveFile(result?.file_name || defaultName, await http.downloadBlob(address))
      } catch {
        toast.error('Download failed')
      }
    },
  }
}
