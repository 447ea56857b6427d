import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useRefetchWhenShown } from '@/foundation/hooks/use-refetch-when-shown'

/** Whether the server can create and restore backups. Sizes are formatted by the server. */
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

/** The server may omit failed checks. */
const FAILED_CHECKS = { pg_dump_available: false, psql_available: false, disk_space_ok: false }

export function useBackupPreflight() {
  const http = useHttp()
  const query = useQuery({
    queryKey: ['backup-preflight'],
    queryFn: async (): Promise<BackupPreflight> => ({
      ...FAILED_CHECKS,
      ...withoutNulls(await http.get<BackupPreflight>('/v1/system/backup/preflight')),
    }),
    staleTime: 60_000,
  })
  useRefetchWhenShown(query)
  return query
}
