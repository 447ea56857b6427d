import { getOwn } from '@/foundation/data/is-equal'
import { getFileExtension } from '@/foundation/files/file-types'
import { createTextFilter } from '@/foundation/format/text-search'

/** A file or folder in the listing of a workspace. */
export interface WorkspaceEntry {
  name: string
  /** May contain slashes or backslashes. */
  path: string
  is_dir: boolean
  size: number
}

/** An option in the picker. */
export interface WorkspacePickerItem {
  id: string
  label: string
  path: string
  source: 'workspace'
  kind: 'file' | 'folder'
  /** The owner of the workspace in capitals, such as "TEAM". */
  sourceLabel: string
  size: number
  isDirectory: boolean
  disabled: boolean
  disabledReason?: 'oversize' | 'unsupported_type'
}

interface PickerOptions {
  query?: string
  sourceLabel?: string
  /** Unsupported files are listed, but can't be selected. */
  disableUnsupportedFiles?: boolean
}

/** Converts the entries whose name or path matches the query to options, without duplicates and with folders first. */
export function toWorkspacePickerItems(
  entries: WorkspaceEntry[],
  { query = '', sourceLabel = 'TEAM', disableUnsupportedFiles = false }: PickerOptions = {},
): WorkspacePickerItem[] {
  const matches = createTextFilter(query)
  const items = new Map<string, WorkspacePickerItem>()
  for (const entry of entries) {
    if (!matches(entry.name, entry.path)) continue
    const path = normalizeWorkspacePath(entry.path || entry.name)
    if (items.has(path)) continue
    const disabledReason = disableUnsupportedFiles ? rejectionReason(entry, path) : undefined
    items.set(path, {
      id: path,
      label: entry.name,
      path,
      source: 'workspace',
      kind: entry.is_dir ? 'folder' : 'file',
      sourceLabel,
      size: entry.size,
      isDirectory: !!entry.is_dir,
      disabled: disabledReason !== undefined,
      ...(disabledReason && { disabledReason }),
    })
  }
  return [...items.values()].sort(
    (a, b) =>
      Number(b.isDirectory) - Number(a.isDirectory) ||
      compare.compare(a.label, b.label) ||
      compare.compare(a.path, b.path),
  )
}

/** All files in a folder and its subfolders. */
export function listFolderPickerItems(
  entries: WorkspaceEntry[],
  folder: string,
  options?: PickerOptions,
): WorkspacePickerItem[] {
  const path = normalizeWorkspacePath(folder)
  if (!path) return []
  const files = entries.filter((entry) => !entry.is_dir && normalizeWorkspacePath(entry.path).startsWith(`${path}/`))
  return toWorkspacePickerItems(files, options)
}

/** A selected file or folder. A folder only includes the files that the user has checked. */
export interface WorkspaceSelection {
  path: string
  label: string
  kind: 'file' | 'folder'
}

/** The checked paths by selected folder. */
export type CheckedFilesByFolder = Readonly<Record<string, string[]>>

/** The selected files and the checked files of the selected folders, without duplicates. */
export function collectSelectedWorkspaceFiles(
  entries: WorkspaceEntry[],
  selections: WorkspaceSelection[],
  checkedFiles: CheckedFilesByFolder,
): WorkspaceEntry[] {
  const known = new Map(entries.map((entry) => [normalizeWorkspacePath(entry.path || entry.name), entry]))
  const paths = new Set(
    selections.flatMap(({ kind, path }) =>
      kind === 'file' ? [normalizeWorkspacePath(path)] : (getOwn(checkedFiles, path) ?? []),
    ),
  )
  return [...paths]
    .sort(compare.compare)
    .map((path) => known.get(path))
    .filter((entry) => entry !== undefined && !entry.is_dir) as WorkspaceEntry[]
}

/** The order of the user's language, ignoring case and accents. */
const compare = new Intl.Collator(undefined, { sensitivity: 'base' })

export function normalizeWorkspacePath(path: string): string {
  return path.replaceAll('\\', '/').trim().replace(/^\/+/, '')
}

export const KNOWLEDGE_MAX_FILE_BYTES = 50 * 1024 * 1024

/** Why the knowledge base can't process a file. */
function rejectionReason(entry: WorkspaceEntry, path: string): WorkspacePickerItem['disabledReason'] {
  if (entry.is_dir) return undefined
  if (entry.size > KNOWLEDGE_MAX_FILE_BYTES) return 'oversize'
  return ACCEPTED_EXTENSIONS.has(getFileExtension(path.split('/').at(-1) ?? '')) ? undefined : 'unsupported_type'
}

const ACCEPTED_EXTENSIONS = new Set(
  [
    'txt md mdx json yaml yml toml xml csv ts tsx js jsx mjs cjs go py rs java c cc cpp cs sh ps1 sql html css scss env ini',
    'pdf docx xlsx pptx',
    'png jpg jpeg gif webp svg bmp avif',
  ].flatMap((extensions) => extensions.split(' ')),
)
