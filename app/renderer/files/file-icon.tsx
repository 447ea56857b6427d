import {
  File,
  FileArchive,
  FileCode,
  FileCog,
  FileHeadphone,
  FileImage,
  FileJson,
  FileKey,
  FilePlay,
  FileSpreadsheet,
  FileTerminal,
  FileText,
  FileType,
  type LucideIcon,
} from 'lucide-react'
import { CODE_EXTENSIONS, getFileExtension, IMAGE_EXTENSIONS } from '@/foundation/files/file-types'
import { cn } from '@/foundation/ui/cn'

const KINDS: [extensions: string, icon: LucideIcon, colour: string][] = [
  ['md mdx', FileText, 'text-info'],
  ['json json5', FileJson, 'text-warning'],
  ['yaml yml toml', FileCog, 'text-warning'],
  ['csv', FileSpreadsheet, 'text-success'],
  ['sh bash zsh', FileTerminal, 'text-success'],
  [[...IMAGE_EXTENSIONS].join(' '), FileImage, 'text-success'],
  ['mp4 webm mov avi mkv', FilePlay, 'text-danger'],
  ['mp3 wav ogg flac m4a', FileHeadphone, 'text-danger'],
  ['zip tar gz rar 7z bz2', FileArchive, 'text-warning'],
  ['ttf otf woff woff2', FileType, 'text-muted-foreground'],
  ['env pem key crt', FileKey, 'text-danger'],
  [[...CODE_EXTENSIONS].join(' '), FileCode, 'text-info'],
]

const ICONS = new Map<string, { icon: LucideIcon; colour: string }>()
for (const [extensions, icon, colour] of KINDS)
  for (const extension of extensions.split(' ')) if (!ICONS.has(extension)) ICONS.set(extension, { icon, colour })

/** The icon for the type of a file, based on its extension. */
export function FileIcon({ name }: { name: string }) {
  const { icon: Icon, colour } = ICONS.get(getFileExtension(name)) ?? { icon: File, colour: 'text-muted-foreground' }
  return <Icon aria-hidden className={cn('size-4 shrink-0', colour)} />
}
