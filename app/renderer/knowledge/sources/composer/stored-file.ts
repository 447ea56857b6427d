import type { KnowledgeAsset } from '../knowledge-asset-dialog'
import type { KnowledgeSource } from '../knowledge-source'
import { deliveryPolicyOf, targetOf } from '../knowledge-source-input'

/** A file that the platform holds. Of one that was named by its id nothing else is known. */
export interface StoredFile {
  mediaRefId: string
  fileName?: string
  mimeType?: string
  localFile?: File
}

/** The file as its window shows it. For a new version it starts with what was said about the former one. */
export function assetOfFile(file: StoredFile, title: string, source?: KnowledgeSource): KnowledgeAsset {
  const { mediaRefId, fileName, mimeType } = file
  return {
    ...file,
    title: title.trim() || fileName || mediaRefId,
    kind: KINDS.find((kind) => mimeType?.startsWith(`${kind}/`)) ?? 'document',
    ...(source && {
      mode: 'update',
      target: targetOf(source),
      annotation: source.metadata?.annotation,
      deliveryPolicy: deliveryPolicyOf(source),
    }),
  }
}

const KINDS = ['image', 'video', 'audio']
