import { useTexts } from '@/foundation/texts/use-texts'
import type { KnowledgeSource } from './knowledge-source'

/** The words for what the server sends as a value; one that nobody knows is shown as it came. */
export function useKnowledgeLabels() {
  const { tOr } = useTexts('knowledge')
  const statusText = (status: string) => tOr(`status.${status}`, status)
  return {
    kindText: (kind: string) => tOr(`sources.kind.${kind}`, kind),
    statusText,
    /** Of a job, a stage, or a version on its way. */
    processingText: (status: string) => tOr(`ingestion.status.${status}`, statusText(status)),
  }
}

export function sourceHeading({ title, canonical_ref }: KnowledgeSource): string {
  return title || canonical_ref || ''
}
