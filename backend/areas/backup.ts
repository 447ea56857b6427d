import type { BackupPreflight } from '@/admin/backup/use-backup-preflight'
import { allow, type Call, defineArea, notFound, RequestError } from '../area'
import { agents } from './agents'
import { customers } from './customers'
import { offerArchive, playOperation, readArchive } from './downloads'
import { orders } from './orders'

/**
 * Backups of the whole platform or of one workspace. Restoring a backup imports no records: it only counts them, and
 * creates the new workspace if one was requested.
 */
export const backup = defineArea<{ preflight: BackupPreflight }>({
  name: 'backup',
  seed: () => ({
    preflight: {
      pg_dump_available: true,
      psql_available: true,
      disk_space_ok: true,
      warnings: [],
      db_size_human: '412 MB',
      data_dir_size_human: '1.8 GB',
      workspace_size_human: '96 MB',
      free_disk_human: '212 GB',
    },
  }),
  reads: {
    'tenants.list': ({ user, workspaces }) => {
      if (!user.isPlatformAdmin) throw new RequestError('UNAUTHORIZED', 'Only for administrators of the platform')
      return { tenants: workspaces.mine() }
    },
  },
  routes: {
    'GET /v1/system/backup/preflight': allow('admin', ({ state }) => state.preflight),
    'GET /v1/system/backup': allow('admin', (call) => {
      const withDatabase = call.query.get('exclude_db') !== 'true'
      const withFiles = call.query.get('exclude_files') !== 'true'
      const phases = ['manifest', ...(withDatabase ? ['database'] : []), ...(withFiles ? ['files'] : []), 'archive']
      return playOperation(phases, () => offerArchive(call, `tavelmir-backup-${today()}.tar.gz`, contentOf(call)))
    }),
    'POST /v1/system/restore': allow('admin', async ({ query, request }) => {
      const content = await readArchive(request, 'archive')
      return playOperation(['validate', 'restore'], () => ({
        ...countsOf(content),
        database_restored: !query.has('skip_db') && !query.has('dry_run'),
        bytes_extracted: 18_432,
        schema_version: '118',
        dry_run: query.has('dry_run'),
      }))
    }),
    'POST /v1/tenant/backup': allow('admin', (call) => {
      const workspace = targetOf(call)
      return playOperation(['tables', 'files', 'archive'], () => {
        const content = contentOf(call)
        const file = offerArchive(call, `${workspace.slug}-${today()}.tar.gz`, content)
        return { ...file, table_counts: countsOf(content).tables_restored, warnings: [] }
      })
    }),
    'POST /v1/tenant/restore': allow('admin', async (call) => {
      const { query, request, workspaces } = call
      const content = await readArchive(request, 'archive')
      const isDryRun = query.has('dry_run')
      if (query.get('mode') !== 'new') targetOf(call)
      return playOperation(['validate', 'tables', 'files'], () => {
        const counts = countsOf(content)
        const slug = query.get('tenant_slug') ?? ''
        if (query.get('mode') === 'new' && !isDryRun) workspaces.create(slug, slug)
        return { ...counts, dry_run: isDryRun }
      })
    }),
  },
})

function targetOf({ query, workspaces }: Call<unknown>) {
  const workspace = workspaces.mine().find(({ id }) => id === query.get('tenant_id'))
  if (!workspace) throw notFound('Workspace')
  return workspace
}

function contentOf({ stateOf }: Call<unknown>) {
  return {
    tables: { agents: stateOf(agents).agents, customers: stateOf(customers).customers, orders: stateOf(orders).orders },
  }
}

function countsOf(content: Record<string, unknown> | undefined) {
  const tables = content?.tables as Record<string, unknown[]> | undefined
  if (!tables) throw new Error('The file is not a backup archive')
  const counts = Object.entries(tables).map(([name, rows]) => [name, rows.length])
  return { tables_restored: Object.fromEntries(counts), files_extracted: 24, warnings: [] as string[] }
}

function today(): string {
  return new Date().toISOString().slice(0, 10)
}
