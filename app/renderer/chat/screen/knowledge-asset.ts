import type { KnowledgeAsset } from '@/knowledge/sources/knowledge-asset-dialog'
import type { KnowledgeSource } from '@/knowledge/sources/knowledge-source'
import { deliveryPolicyOf, targetOf } from '@/knowledge/sources/knowledge-source-input'
import type { ChatMessage, KnowledgeRegistration, MediaItem } from '../chat-message'

export type Registrations = Readonly<Record<string, KnowledgeRegistration>>

/** Describes a file for `KnowledgeAssetDialog`, with its current details if the knowledge base already contains it. */
export function assetOf(item: MediaItem, annotation: string, sources: readonly KnowledgeSource[]): KnowledgeAsset {
  const source = sourceOf(item.id, sources)
  const metadata = source?.metadata
  return {
    mediaRefId: item.id,
    title: source?.title || item.fileName || item.id,
    annotation: metadata?.annotation?.trim() ? metadata.annotation : annotation,
    deliveryPolicy: (source && deliveryPolicyOf(source)) ?? 'internal_only',
    fileName: item.fileName,
    mimeType: item.mimeType,
    kind: item.kind,
    size: item.size,
    viewUrl: item.viewUrl,
    ...targetAmong(source),
  }
}

/** Updates the asset after the sources were refetched. Returns the same object if nothing changed. */
export function withCurrentTarget(asset: KnowledgeAsset, sources: readonly KnowledgeSource[]): KnowledgeAsset {
  const source = sourceOf(asset.mediaRefId, sources)
  const { mode, target } = targetAmong(source)
  const isSame =
    asset.mode === mode &&
    asset.target?.sourceId === target?.sourceId &&
    asset.target?.title === target?.title &&
    asset.target?.expectedCurrentVersionId === target?.expectedCurrentVersionId
  if (isSame) return asset
  return {
    ...asset,
    mode,
    target,
    deliveryPolicy: asset.deliveryPolicy ?? (source && deliveryPolicyOf(source)) ?? 'internal_only',
  }
}

/** Whether another user has changed the source in the meantime. */
export function isKnowledgeConflictError(error: unknown): boolean {
  return error instanceof Error && /conflict|current version|already updated|mismatch/i.test(error.message)
}

/** Adds the state of their registration in the knowledge base to the messages' files. */
export function withRegistrations(messages: ChatMessage[], registrations: Registrations): ChatMessage[] {
  if (Object.keys(registrations).length === 0) return messages
  return messages.map((message) => {
    if (!message.mediaItems?.some(({ id }) => registrations[id])) return message
    const mediaItems = message.mediaItems.map((item) => ({ ...item, knowledgeRegistration: registrations[item.id] }))
    return { ...message, mediaItems }
  })
}

function sourceOf(mediaId: string, sources: readonly KnowledgeSource[]): KnowledgeSource | undefined {
  return sources.find(
    ({ source_kind, media_ref, canonical_ref }) =>
      source_kind === 'attachment' && (media_ref === mediaId || canonical_ref === mediaId),
  )
}

function targetAmong(source: KnowledgeSource | undefined): Pick<KnowledgeAsset, 'mode' | 'target'> {
  return source ? { mode: 'update', target: targetOf(source) } : { mode: 'create', target: null }
}
