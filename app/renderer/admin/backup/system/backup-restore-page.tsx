import type { ArchiveResult } from '@/admin/streamed-operations/use-archive-download'
import { isRunning, useStreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useSearchParam } from '@/foundation/hooks/use-search-param'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { PageHeader } from '@/foundation/ui/page-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import type { TenantBackupResult } from '../tenant/tenant-backup-panel'
import { TenantBackupRestorePanel } from '../tenant/tenant-backup-restore-panel'
import type { TenantRestoreResult } from '../tenant/tenant-restore-panel'
import { SystemBackupCard } from './system-backup-card'
import { SystemRestorePanel, type SystemRestoreResult } from './system-restore-panel'

/** A restore may change any data, so every query is invalidated. */
const CHANGES_ALL = { invalidates: [[]] }

/** Backup and restore of the whole installation or of one workspace. */
export function BackupRestorePage() {
  const { t } = useTexts('backup')
  const { isOwner } = useRights()
  const [tab, setTab] = useSearchParam('tab', 'system-backup')
  // Backups and restores block each other. Otherwise a backup could contain half-restored data.
  const backup = useStreamedOperation<ArchiveResult>()
  const restore = useStreamedOperation<SystemRestoreResult>(CHANGES_ALL)
  const tenantBackup = useStreamedOperation<TenantBackupResult>()
  const tenantRestore = useStreamedOperation<TenantRestoreResult>(CHANGES_ALL)
  const isBackingUp = isRunning(backup) || isRunning(tenantBackup)
  const isRestoring = isRunning(restore) || isRunning(tenantRestore)
  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={t('title')} description={t('description')} />
      <Tabs value={tab} onValueChange={setTab}>
        <TabsList>
          <TabsTrigger value="system-backup">{t('tabs.systemBackup')}</TabsTrigger>
          <TabsTrigger value="system-restore">{t('tabs.systemRestore')}</TabsTrigger>
          {isOwner && <TabsTrigger value="tenant-backup">{t('tabs.tenantBackup')}</TabsTrigger>}
        </TabsList>
        {/* `keepMounted`: a running operation is still visible when the user returns to its tab. */}
        <TabsContent value="system-backup" keepMounted>
          <SystemBackupCard backup={backup} isBlocked={isRestoring} />
        </TabsContent>
        <TabsContent value="system-restore" keepMounted>
          <SystemRestorePanel restore={restore} isBlocked={isBackingUp} />
        </TabsContent>
        {isOwner && (
          <TabsContent value="tenant-backup" keepMounted>
            <TenantBackupRestorePanel
              backup={tenantBackup}
              restore={tenantRestore}
              isBackingUp={isBackingUp}
              isRestoring={isRestoring}
            />
          </TabsContent>
        )}
      </Tabs>
    </div>
  )
}
