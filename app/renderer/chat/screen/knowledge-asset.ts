import type { KnowledgeAsset, KnowledgeAssetValues } from '@/knowledge/sources/knowledge-asset-dialog'
import type { DeliveryPolicy, KnowledgeSource, KnowledgeSourceInput } from '@/knowledge/sources/knowledge-source'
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
    deliveryPolicy: policyOf(source) ?? 'internal_only',
    fileName: item.fileName,
    mimeType: item.mimeType,
    kind: item.kind,
    size: item.size,
    viewUrl: item.viewUrl,
    ...targetOf(source),
  }
}

/** The same asset as the sources stand now; the very same object when they changed nothing about it. */
export function withCurrentTarget(asset: KnowledgeAsset, sources: readonly KnowledgeSource[]): KnowledgeAsset {
  const source = sourceOf(asset.mediaRefId, sources)
  const { mode, target } = targetOf(source)
  const isSame =
    asset.mode === mode &&
    asset.target?.sourceId === target?.sourceId &&
    asset.target?.title === target?.title &&
    asset.target?.expectedCurrentVersionId === target?.expectedCurrentVersionId
  if (isSame) return asset
  return { ...asset, mode, target, deliveryPolicy: asset.deliveryPolicy ?? policyOf(source) ?? 'internal_only' }
}

export function buildAttachmentSourceInput(
  { mediaRefId, title, annotation, deliveryPolicy }: KnowledgeAssetValues,
  target: KnowledgeAsset['target'],
): KnowledgeSourceInput {
  return {
    scope: 'shared',
    source_kind: 'attachment',
    media_ref_id: mediaRefId,
    title,
    annotation,
    delivery_policy: deliveryPolicy,
    ...(target && {
      action: 'update',
      update_source_id: target.sourceId,
      expected_current_version_id: target.expectedCurrentVersionId,
    }),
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

function targetOf(source: KnowledgeSource | undefined): Pick<KnowledgeAsset, 'mode' | 'target'> {
  if (!source) return { mode: 'create', target: null }
  const { id: sourceId, title, canonical_ref: canonicalRef, current_version_id: expectedCurrentVersionId } = source
  return { mode: 'update', target: { sourceId, title, canonicalRef, expectedCurrentVersionId } }
}

function policyOf(source: KnowledgeSource | undefined): DeliveryPolicy | undefined {
  const policy = source?.metadata?.delivery_policy ?? source?.metadata?.deliveryPolicy
  return POLICIES.find((one) => one === policy)
}

const POLICIES: DeliveryPolicy[] = ['never', 'internal_only', 'external_allowed']
