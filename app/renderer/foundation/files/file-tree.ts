import { normalizeRows } from '@/foundation/data/normalize-rows'

export interface FileEntry {
  name: string
  /** Separated by "/", without a leading one. */
  path: string
  isDir: boolean
  size: number
  /** The folder has entries that aren't loaded yet. */
  hasChildren?: boolean
  /** Can't be deleted. */
  protected?: boolean
}

export interface FileTreeNode extends FileEntry {
  children: FileTreeNode[]
  loading?: boolean
}

/**
 * Builds a tree from a flat list: folders first, then sorted by name. Entries whose folder isn't in the list are placed
 * at the top level.
 */
export function buildFileTree(entries: FileEntry[]): FileTreeNode[] {
  const nodes = normalizeRows(entries, { isDir: false, size: 0 }).map(
    (entry): FileTreeNode => ({ ...entry, children: [] }),
  )
  const folders = new Map(nodes.filter(({ isDir }) => isDir).map((node) => [node.path, node]))
  const top: FileTreeNode[] = []
  for (const node of nodes) {
    const parent = folders.get(parentFolder(node.path))
    const level = parent && parent !== node ? parent.children : top
    level.push(node)
  }
  const order = foldersFirst()
  for (const level of [top, ...nodes.map(({ children }) => children)]) level.sort(order)
  return top
}

function foldersFirst() {
  // One collator for all comparisons, because a folder may contain ten thousand files. It isn't created at module
  // level, which would slow down screens without files.
  const names = new Intl.Collator()
  return (a: FileEntry, b: FileEntry) => Number(b.isDir) - Number(a.isDir) || names.compare(a.name, b.name)
}

/** Returns a copy of the tree in which the folder has the entries of `listing`. */
export function replaceFolderChildren(forest: FileTreeNode[], path: string, listing: FileEntry[]): FileTreeNode[] {
  const children = buildFileTree(listing)
  return withFolder(forest, path, (folder) => ({ ...folder, children, hasChildren: false, loading: false }))
}

/** Returns a copy of the tree in which the folder is marked as loading, or no longer. */
export function setNodeLoading(forest: FileTreeNode[], path: string, loading: boolean): FileTreeNode[] {
  return withFolder(forest, path, (folder) => ({ ...folder, loading }))
}

function withFolder(
  forest: FileTreeNode[],
  path: string,
  change: (folder: FileTreeNode) => FileTreeNode,
): FileTreeNode[] {
  return forest.map((node) => {
    if (node.path === path) return change(node)
    return path.startsWith(`${node.path}/`) ? { ...node, children: withFolder(node.children, path, change) } : node
  })
}

/** The path of the folder that contains the entry. Empty at the top level. */
export function parentFolder(path: string): string {
  return path.slice(0, Math.max(0, path.lastIndexOf('/')))
}

/** Whether `path` is the same as `ancestor` or is inside it. Slashes and backslashes are treated alike. */
export function isSameOrAncestorPath(ancestor: string, path: string | null | undefined): boolean {
  const folder = plainPath(ancestor)
  const inner = plainPath(path ?? '')
  return folder !== '' && (inner === folder || inner.startsWith(`${folder}/`))
}

function plainPath(path: string): string {
  return path.replaceAll('\\', '/').replace(/^\/+|(?<!\/)\/+$/g, '')
}
