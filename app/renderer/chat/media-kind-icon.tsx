import { File, FileCode, FileText, Film, type LucideIcon, Music } from 'lucide-react'

const ICONS: Record<string, LucideIcon> = { document: FileText, code: FileCode, audio: Music, video: Film }

/** The icon for the `kind` of a `MediaItem`. */
export function MediaKindIcon({ kind, className }: { kind: string; className?: string }) {
  const Icon = ICONS[kind] ?? File
  return <Icon aria-hidden className={className} />
}
