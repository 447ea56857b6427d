import { FileCode, FileText, Globe, type LucideIcon, Paperclip } from 'lucide-react'
import type { KnowledgeSourceKind } from './knowledge-source'

export function knowledgeSourceIcon(kind: KnowledgeSourceKind, reference: string): LucideIcon {
  if (kind === 'workspace_file') return /\.(ts|js|go|py)$/.test(reference) ? FileCode : FileText
  if (kind === 'attachment') return Paperclip
  return /^https?:\/\//.test(reference) ? Globe : FileText
}
