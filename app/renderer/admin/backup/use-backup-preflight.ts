import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'

/** Whether the server can make and take backups. Sizes come worded. */
export interface BackupPreflight {
  pg_dump_available: boolean
  psql_available: boolean
  disk_space_ok: boolean
  db_size_human: string
  data_dir_size_human: string
  workspace_size_human: string
  free_disk_human: string
  warnings?: string[] | null
}

export function useBackupPreflight() {
  const http = useHttp()
  return useQuery({
    queryKey: ['backup-preflight'],
    queryFn: () => http.get<BackupPreflight>('/v1/system/backup/preflight'),
    staleTime: 60_000,
  })
}
