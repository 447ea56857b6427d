import type { KnowledgeAsset } from '../knowledge-asset-dialog'
import type { KnowledgeSource } from '../knowledge-source'
import { deliveryPolicyOf, targetOf } from '../knowledge-source-input'

/** A file on the server. If the user entered its id, nothing else is known about it. */
export interface StoredFile {
  mediaRefId: string
  fileName?: string
  mimeType?: string
  localFile?: File
}

/** Converts the file for `KnowledgeAssetDialog`. A new version starts with the note and policy of the previous one. */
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
