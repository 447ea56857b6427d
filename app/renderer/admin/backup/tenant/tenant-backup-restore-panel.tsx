import type { StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useTexts } from '@/foundation/texts/use-texts'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { RecoveryNotice } from '../recovery-notice'
import { TenantBackupPanel, type TenantBackupResult } from './tenant-backup-panel'
import { TenantRestorePanel, type TenantRestoreResult } from './tenant-restore-panel'

interface TenantBackupRestorePanelProps {
  backup: StreamedOperation<TenantBackupResult>
  restore: StreamedOperation<TenantRestoreResult>
  isBackingUp: boolean
  isRestoring: boolean
}

/** Backup and restore of a single workspace. */
export function TenantBackupRestorePanel(props: TenantBackupRestorePanelProps) {
  const { backup, restore, isBackingUp, isRestoring } = props
  const { t } = useTexts('backup')
  return (
    <div className="flex max-w-3xl flex-col gap-4">
      <div>
        <h2 className="font-semibold text-lg">{t('tenant.title')}</h2>
        <p className="text-muted-foreground text-sm">{t('tenant.description')}</p>
      </div>
      <RecoveryNotice />
      <Tabs defaultValue="backup">
        <TabsList inner>
          <TabsTrigger value="backup">{t('tenant.backup.tab')}</TabsTrigger>
          <TabsTrigger value="restore">{t('tenant.restore.tab')}</TabsTrigger>
        </TabsList>
        <TabsContent value="backup" keepMounted>
          <TenantBackupPanel backup={backup} isBlocked={isRestoring} />
        </TabsContent>
        <TabsContent value="restore" keepMounted>
          <TenantRestorePanel restore={restore} isBlocked={isBackingUp} />
        </TabsContent>
      </Tabs>
    </div>
  )
}
