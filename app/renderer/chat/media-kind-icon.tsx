import { File, FileCode, FileText, Film, type LucideIcon, Music } from 'lucide-react'

const ICONS: Record<string, LucideIcon> = { document: FileText, code: FileCode, audio: Music, video: Film }

/** The sign of a file's kind, as `MediaItem` names it. */
export function MediaKindIcon({ kind, className }: { kind: string; className?: string }) {
  const Icon = ICONS[kind] ?? File
  return <Icon aria-hidden className={className} />
}
