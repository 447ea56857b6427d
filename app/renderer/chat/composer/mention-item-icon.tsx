import {
  File,
  FileArchive,
  FileCode,
  FileImage,
  FileMusic,
  FileSpreadsheet,
  FileText,
  FileVideo,
  Folder,
  type LucideIcon,
  Vault,
} from 'lucide-react'
import { mentionFileExtension } from './composer-content'

interface Item {
  id: string
  label?: string
  path?: string
  source: string
  kind: 'file' | 'folder'
}

export function MentionItemIcon({ item, className }: { item: Item; className?: string }) {
  const Icon = mentionItemIcon(item)
  return <Icon aria-hidden className={className} />
}

function mentionItemIcon(item: Item): LucideIcon {
  if (item.kind === 'folder') return Folder
  return ICONS.get(mentionFileExtension(item)) ?? (item.source === 'vault' ? Vault : File)
}

const ICONS = new Map(
  (
    [
      [FileImage, 'png jpg jpeg gif webp svg bmp avif'],
      [FileVideo, 'mp4 mov mkv webm avi m4v'],
      [FileMusic, 'mp3 wav ogg m4a flac'],
      [FileCode, 'js jsx ts tsx go py rs java c cpp cs json yaml yml toml xml html css scss sql sh ps1'],
      [FileSpreadsheet, 'csv xls xlsx ods'],
      [FileArchive, 'zip rar 7z tar gz tgz'],
      [FileText, 'md mdx txt pdf doc docx rtf ppt pptx'],
    ] as const
  ).flatMap(([icon, extensions]) => extensions.split(' ').map((extension) => [extension, icon] as const)),
)
