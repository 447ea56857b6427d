import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useTexts } from '@/foundation/texts/use-texts'
import type { KnowledgeAsset, KnowledgeAssetValues } from '@/knowledge/sources/knowledge-asset-dialog'
import type { KnowledgeSource } from '@/knowledge/sources/knowledge-source'
import { buildKnowledgeSourceInput } from '@/knowledge/sources/knowledge-source-input'
import { useKnowledgeMutations } from '@/knowledge/sources/use-knowledge-mutations'
import { allSources, useKnowledgeSources } from '@/knowledge/sources/use-knowledge-sources'
import type { KnowledgeRegistration, MediaItem } from '../chat-message'
import { useOpenKey } from '../run/use-open-key'
import { assetOf, isKnowledgeConflictError, type Registrations, withCurrentTarget } from './knowledge-asset'

const ATTACHMENTS = { sourceKinds: ['attachment' as const] }

/** Adds files of a conversation to the workspace's knowledge base, and tracks their state. */
export function useKnowledgeAssets(workspaceId: string, sessionKey: string) {
  const { t } = useTexts('chat')
  const [chosen, setChosen] = useState<KnowledgeAsset | null>(null)
  // There may be thousands of sources, so they are only loaded when a file is about to be added.
  const { data: sources = [], refetch } = useKnowledgeSources(workspaceId, ATTACHMENTS, chosen !== null)
  const cache = useQueryClient()
  const sourcesQuery = useLazyQuery<void, KnowledgeSource[]>({
    queryFn: (_, { http }) => cache.fetchQuery(allSources(http, workspaceId, ATTACHMENTS)),
    errorToast: t('knowledgeAction.state.errorDescription'),
  })
  const { createSource, createSourceVersion } = useKnowledgeMutations(workspaceId)
  const latestOpenKey = useOpenKey(sessionKey)
  const [registrations, setRegistrations] = useState<Registrations>({})
  const asset = chosen && withCurrentTarget(chosen, sources)
  const register = (mediaId: string, registration: KnowledgeRegistration) =>
    setRegistrations((others) => ({ ...others, [mediaId]: registration }))

  async function submit(values: KnowledgeAssetValues) {
    if (!workspaceId) return
    const { mediaRefId } = values
    const target = asset?.mediaRefId === mediaRefId ? asset.target : null
    const input = buildKnowledgeSourceInput({ mode: 'attachment', ...values, target })
    register(mediaRefId, { state: 'adding' })
    try {
      if (target) {
        const { status, source } = await createSourceVersion.mutateAsync({ sourceId: target.sourceId, input })
        register(mediaRefId, { state: status === 'already_current' ? 'already' : 'processing', sourceId: source?.id })
      } else {
        const { state, source } = await createSource.mutateAsync(input)
        register(mediaRefId, { state: state === 'already' ? 'already' : 'processing', sourceId: source?.id })
      }
    } catch (error) {
      const isConflict = isKnowledgeConflictError(error)
      // The dialog uses the refetched sources, so the next attempt updates the newest version.
      if (isConflict) await refetch()
      const message = isConflict
        ? t('knowledgeAction.state.conflictDescription')
        : (error instanceof Error && error.message) || t('knowledgeAction.state.errorDescription')
      register(mediaRefId, { state: 'error', errorMessage: message })
      throw error
    }
  }

  return {
    registrations,
    asset,
    registration: asset ? registrations[asset.mediaRefId] : undefined,
    async add(item: MediaItem, annotation: string) {
      if (!workspaceId || !item.id) return
      const found = await sourcesQuery.fetch()
      if (found && latestOpenKey.current === sessionKey) setChosen(assetOf(item, annotation, found))
    },
    close: () => setChosen(null),
    submit,
  }
}
