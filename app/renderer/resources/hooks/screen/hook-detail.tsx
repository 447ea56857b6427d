import { Pencil, Trash2, Webhook } from 'lucide-react'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { BackLink } from '@/foundation/ui/back-link'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import type { HookTask } from '../hook-task-dialogs'
import { HookTestPanel } from '../test/hook-test-panel'
import type { Hook } from '../use-hooks'
import { HookHistoryTable } from './hook-history-table'
import { HookOverview } from './hook-overview'

export function HookDetail({ hook, onStart }: { hook: Hook; onStart: (task: HookTask) => void }) {
  const { t } = useTexts('hooks')
  const builtin = hook.source === 'builtin'
  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.HOOKS}
        name={hook.event}
        details={hook.name}
        actions={
          <>
            <RecordAction icon={<Pencil />} label={t('actions.edit')} onClick={() => onStart({ kind: 'edit', hook })} />
            <RecordAction
              variant="destructive-outline"
              icon={<Trash2 />}
              label={t('actions.delete')}
              disabledReason={builtin ? t('form.builtinReadonly') : undefined}
              onClick={() => onStart({ kind: 'delete', hook })}
            />
          </>
        }
      />
      <Tabs defaultValue="overview">
        <TabsList>
          <TabsTrigger value="overview">{t('tabs.overview')}</TabsTrigger>
          <TabsTrigger value="test">{t('tabs.test')}</TabsTrigger>
          <TabsTrigger value="history">{t('tabs.history')}</TabsTrigger>
        </TabsList>
        <TabsContent value="overview">
          <HookOverview hook={hook} />
        </TabsContent>
        <TabsContent value="test">
          <HookTestPanel hook={hook} />
        </TabsContent>
        <TabsContent value="history">
          <HookHistoryTable hookId={hook.id} />
        </TabsContent>
      </Tabs>
    </div>
  )
}

/** Shown if the hook in the URL isn't in the list. */
export function MissingHook() {
  const { t } = useTexts('hooks')
  return (
    <div className="flex flex-col items-start">
      <BackLink to={ROUTES.HOOKS} />
      <EmptyState icon={Webhook} title={t('notFound')} className="w-full" />
    </div>
  )
}
