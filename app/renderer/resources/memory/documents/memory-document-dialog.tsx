import { useState } from 'react'
import { TextAreaField } from '@/foundation/form/fields'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { LocalTime } from '@/foundation/ui/local-time'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { type MemoryDocument, useMemoryChanges, useMemoryChunks, useMemoryDocument } from '../use-memory'
import { ScopeBadge } from './scope-badge'

interface MemoryDocumentDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  document: MemoryDocument
}

export function MemoryDocumentDialog({ open, onOpenChange, document }: MemoryDocumentDialogProps) {
  const { t } = useTexts('memory')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-3xl">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere flex flex-wrap items-center gap-2 font-mono text-base">
            {document.path}
            <ScopeBadge userId={document.user_id} />
          </DialogTitle>
        </DialogHeader>
        <DocumentView document={document} onClose={() => onOpenChange(false)} label={t('documentDialog.content')} />
      </DialogContent>
    </Dialog>
  )
}

function DocumentView({ document, onClose, label }: { document: MemoryDocument; onClose: () => void; label: string }) {
  const { t } = useTexts('memory')
  const [tab, setTab] = useState<'content' | 'chunks'>('content')
  const query = useMemoryDocument(document)
  const chunks = useMemoryChunks(document, tab === 'chunks')
  const { update } = useMemoryChanges()
  const detail = query.data
  const form = useForm(undefined, { content: detail?.content ?? '' })

  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={({ content }) => update.mutateAsync({ ...document, content })}
      onSaved={onClose}
    >
      <Tabs value={tab} onValueChange={setTab}>
        <TabsList>
          <TabsTrigger value="content">{label}</TabsTrigger>
          <TabsTrigger value="chunks">
            {detail ? t('documentDialog.chunks', { count: detail.chunk_count }) : t('documentDialog.noChunks')}
          </TabsTrigger>
        </TabsList>
        <TabsContent value="content">
          <DataState query={query} errorTitle={t('toast.docLoadFailed')} skeleton={<Skeleton className="h-80" />}>
            {({ embedded_count, chunk_count, created_at }) => (
              <div className="flex flex-col gap-3">
                <p className="flex flex-wrap gap-x-4 text-muted-foreground text-xs tabular-nums">
                  <span>
                    {t('documentDialog.updated')} <LocalTime date={document.updated_at} />
                  </span>
                  <span>
                    {t('documentDialog.embedded')}:{' '}
                    <span>
                      <Count value={embedded_count} />/<Count value={chunk_count} />
                    </span>
                  </span>
                  <span>
                    {t('documentDialog.created')} <LocalTime date={created_at} />
                  </span>
                </p>
                <TextAreaField {...form.field('content')} code label={label} rows={15} />
              </div>
            )}
          </DataState>
        </TabsContent>
        <TabsContent value="chunks">
          <DataState
            query={chunks}
            skeleton={<Skeleton className="h-80" />}
            isEmpty={(list) => list.length === 0}
            empty={<p className="py-6 text-muted-foreground text-sm">{t('documentDialog.noChunks')}</p>}
          >
            {(list) => (
              <ul className="flex flex-col gap-2">
                {list.map((chunk) => (
                  <li key={chunk.id} className="rounded-md border border-border p-3">
                    <div className="mb-1.5 flex items-center gap-2 text-muted-foreground text-xs tabular-nums">
                      Lines {chunk.start_line}-{chunk.end_line}
                      <Badge variant={chunk.has_embedding ? 'default' : 'secondary'}>
                        {t(chunk.has_embedding ? 'documentDialog.embedded' : 'documentDialog.noEmbedding')}
                      </Badge>
                    </div>
                    <pre className="wrap-anywhere whitespace-pre-wrap text-xs">{chunk.text_preview}</pre>
                  </li>
                ))}
              </ul>
            )}
          </DataState>
        </TabsContent>
      </Tabs>
      <DialogFooter>
        <EditedWhileSavingNotice />
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onClose}>
          {t('common:close')}
        </Button>
        {tab === 'content' && (
          <Button disabled={!form.isDirty} loading={form.isSaving}>
            {t(form.isSaving ? 'common:saving' : 'common:save')}
          </Button>
        )}
      </DialogFooter>
    </Form>
  )
}
