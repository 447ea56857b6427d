import { useTexts } from '@/foundation/texts/use-texts'
import type { KnowledgeSource } from './knowledge-source'

/** Labels for values from the server. Unknown values are displayed unchanged. */
export function useKnowledgeLabels() {
  const { tOr } = useTexts('knowledge')
  const statusText = (status: string) => tOr(`status.${status}`, status)
  return {
    kindText: (kind: string) => tOr(`sources.kind.${kind}`, kind),
    statusText,
    /** For the status of a job, a stage, or a version that is being processed. */
    processingText: (status: string) => tOr(`ingestion.status.${status}`, statusText(status)),
  }
}

export function sourceHeading({ title, canonical_ref }: KnowledgeSource): string {
  return title || canonical_ref || ''
}
