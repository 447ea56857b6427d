import { FileCheck, FileX } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Disclosure } from '@/foundation/ui/disclosure'
import type { KnowledgeChunk, KnowledgeReadResult, KnowledgeSource } from '../knowledge-source'

interface SourceContentProps {
  source: KnowledgeSource
  read: KnowledgeReadResult
}

/** The passages of a source as agents find them. For an attachment, it also shows whether the file still exists. */
export function SourceContent({ source, read }: SourceContentProps) {
  return (
    <div className="flex flex-col gap-3">
      {source.source_kind === 'attachment' && <FileNotice asset={read.asset} />}
      {read.chunks?.map((chunk) => (
        <Passage key={chunk.id} chunk={chunk} />
      ))}
    </div>
  )
}

function FileNotice({ asset }: { asset: KnowledgeReadResult['asset'] }) {
  const { t } = useTexts('knowledge')
  const isAvailable = asset?.assetAvailable === true
  return (
    <Alert tone={isAvailable ? 'success' : 'warning'} icon={isAvailable ? <FileCheck /> : <FileX />}>
      <AlertTitle>{isAvailable ? t('asset.available') : t('asset.missing')}</AlertTitle>
      <AlertDescription>{asset?.fileRef?.name || t('asset.remediation')}</AlertDescription>
    </Alert>
  )
}

function Passage({ chunk }: { chunk: KnowledgeChunk }) {
  const { t, tOr } = useTexts('knowledge')
  const embedding = chunk.embedding_status ?? 'not_requested'
  return (
    <article className="rounded-lg border border-border bg-surface px-3 py-2.5 text-sm">
      <p className="wrap-anywhere whitespace-pre-wrap">{chunk.content}</p>
      <Disclosure label={t('detail.technical')} className="mt-1 text-muted-foreground">
        {t('search.passage')} {(chunk.chunk_index ?? 0) + 1} · {tOr(`detail.embedding.${embedding}`, embedding)}
      </Disclosure>
    </article>
  )
}
