import { getFileExtension } from '@/foundation/files/file-types'
import type { MessageMention } from '../chat-message'

/** The part of the editor's JSON document that mentions are read from. */
interface ComposerNode {
  type?: string
  attrs?: Record<string, unknown>
  content?: ComposerNode[]
}

interface ComposerSnapshot {
  hasContent: boolean
  mentions: MessageMention[]
  plainText: string
}

export function composerSnapshot(
  isReady: boolean,
  disabled: boolean,
  plainText: string,
  fileCount: number,
  document: ComposerNode | null | undefined,
): ComposerSnapshot {
  const mentions = extractMentions(document)
  return { hasContent: canSendMessage(isReady, disabled, plainText, fileCount, mentions.length), mentions, plainText }
}

export function canSendMessage(
  isReady: boolean,
  disabled: boolean,
  text: string,
  fileCount: number,
  mentionCount: number,
): boolean {
  return isReady && !disabled && (text.trim() !== '' || fileCount > 0 || mentionCount > 0)
}

/** Returns each mentioned file or folder once, in document order. */
export function extractMentions(document: ComposerNode | null | undefined): MessageMention[] {
  const found = new Map<string, MessageMention>()
  const visit = (node: ComposerNode) => {
    if (node.type === 'mention') {
      const { id, path, source, kind, identity } = normalizeMention(node.attrs ?? {})
      const label = textOf(node.attrs?.label) || path || id
      if ((id || path) && !found.has(identity))
        found.set(identity, { id: id || path, path: path || id, label, source, kind })
    }
    for (const child of node.content ?? []) visit(child)
  }
  if (document) visit(document)
  return [...found.values()]
}

function normalizeMention(attributes: Record<string, unknown>) {
  const id = textOf(attributes.id)
  const path = attributes.path == null ? id : textOf(attributes.path)
  const source: MessageMention['source'] = attributes.source === 'vault' ? 'vault' : 'workspace'
  const kind: MessageMention['kind'] = attributes.kind === 'folder' ? 'folder' : 'file'
  return { id, path, source, kind, identity: `${source}:${kind}:${id || path}` }
}

/** Returns the index of the first enabled item from `start` on, wrapping around at the ends; -1 if all are disabled. */
export function nextEnabledIndex(items: readonly { disabled?: boolean }[], start: number, step: 1 | -1): number {
  for (let tries = 0; tries < items.length; tries++) {
    const index = (((start + step * tries) % items.length) + items.length) % items.length
    if (!items[index]?.disabled) return index
  }
  return -1
}

/** Lower-case, without the dot. */
export function mentionFileExtension(item: { label?: string; path?: string; id?: string }): string {
  return getFileExtension((item.label || item.path || item.id || '').split('?')[0] ?? '')
}

function textOf(value: unknown): string {
  return value == null ? '' : String(value).trim()
}
