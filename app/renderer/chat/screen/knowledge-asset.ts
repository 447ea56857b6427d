import type { KnowledgeAsset } from '@/knowledge/sources/knowledge-asset-dialog'
import type { KnowledgeSource } from '@/knowledge/sources/knowledge-source'
import { deliveryPolicyOf, targetOf } from '@/knowledge/sources/knowledge-source-input'
import type { ChatMessage, KnowledgeRegistration, MediaItem } from '../chat-message'

export type Registrations = Readonly<Record<string, KnowledgeRegistration>>

/** Describes an attached file for the dialog that adds it, from what the knowledge base has of it already. */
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

/** The same asset as the sources stand now; the very same object when they changed nothing about it. */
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

/** Somebody else has changed the source since it was shown. */
export function isKnowledgeConflictError(error: unknown): boolean {
  return error instanceof Error && /conflict|current version|already updated|mismatch/i.test(error.message)
}

/** Messages whose files tell how far they are on their way into the knowledge base. */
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
