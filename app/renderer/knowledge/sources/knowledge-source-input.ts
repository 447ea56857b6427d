import type { KnowledgeAssetTarget } from './knowledge-asset-dialog'
import type { DeliveryPolicy, KnowledgeSource, KnowledgeSourceInput } from './knowledge-source'

/** User input for a new source or a new version. */
export type KnowledgeDraft = (
  | { mode: 'text'; content: string }
  | { mode: 'workspace_file'; path: string }
  | {
      mode: 'attachment'
      mediaRefId: string
      fileName?: string
      annotation?: string
      deliveryPolicy?: DeliveryPolicy
    }
) & {
  title?: string
  /** The source that gets a new version. */
  target?: KnowledgeAssetTarget | null
  action?: 'create'
  /** The title if there is no better one. */
  untitled?: string
}

export function buildKnowledgeSourceInput(draft: KnowledgeDraft): KnowledgeSourceInput {
  const { target, untitled = '' } = draft
  const title = draft.title?.trim()
  const updatedId = target?.sourceId.trim()
  const input = {
    scope: 'shared' as const,
    action: updatedId ? ('update' as const) : draft.action,
    update_source_id: updatedId || undefined,
    expected_current_version_id: target?.expectedCurrentVersionId?.trim() || undefined,
  }
  if (draft.mode === 'text') {
    return { ...input, source_kind: 'text', source_type: 'note', title: title || untitled, content: draft.content }
  }
  if (draft.mode === 'workspace_file') {
    const path = draft.path.trim()
    return {
      ...input,
      source_kind: 'workspace_file',
      source_type: 'workspace',
      title: title || path.split('/').at(-1) || untitled,
      workspace_file: path,
    }
  }
  return {
    ...input,
    source_kind: 'attachment',
    title: title || draft.fileName || untitled,
    media_ref_id: draft.mediaRefId.trim(),
    annotation: draft.annotation?.trim() || undefined,
    delivery_policy: draft.deliveryPolicy ?? 'internal_only',
  }
}

export function targetOf(source: KnowledgeSource): KnowledgeAssetTarget {
  const { id: sourceId, title = '', canonical_ref: canonicalRef, current_version_id: expectedCurrentVersionId } = source
  return { sourceId, title, canonicalRef, expectedCurrentVersionId }
}

export function deliveryPolicyOf({ metadata }: KnowledgeSource): DeliveryPolicy | undefined {
  const policy = metadata?.delivery_policy ?? metadata?.deliveryPolicy
  return POLICIES.find((one) => one === policy)
}

const POLICIES: DeliveryPolicy[] = ['never', 'internal_only', 'external_allowed']
