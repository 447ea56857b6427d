import { filledRows } from '@/foundation/data/without-nulls'

export interface FileEntry {
  name: string
  /** With "/" between folders, none at the beginning. */
  path: string
  isDir: boolean
  size: number
  /** The folder has entries that this listing doesn't hold. */
  hasChildren?: boolean
  /** Can't be deleted. */
  protected?: boolean
}

export interface FileTreeNode extends FileEntry {
  children: FileTreeNode[]
  loading?: boolean
}

/** Puts each entry under its folder, at the top when its folder isn't listed; folders first, then by name. */
export function buildFileTree(entries: FileEntry[]): FileTreeNode[] {
  const nodes = filledRows(entries, { isDir: false, size: 0 }).map(
    (entry): FileTreeNode => ({ ...entry, children: [] }),
  )
  const folders = new Map(nodes.filter(({ isDir }) => isDir).map((node) => [node.path, node]))
  const top: FileTreeNode[] = []
  for (const node of nodes) {
    const parent = folders.get(folderOf(node.path))
    const level = parent && parent !== node ? parent.children : top
    level.push(node)
  }
  const order = foldersFirst()
  for (const level of [top, ...nodes.map(({ children }) => children)]) level.sort(order)
  return top
}

function foldersFirst() {
  // One for all: a folder may hold ten thousand. Not made ahead, since screens without files would wait for it.
  const names = new Intl.Collator()
  return (a: FileEntry, b: FileEntry) => Number(b.isDir) - Number(a.isDir) || names.compare(a.name, b.name)
}

/** A new forest in which a folder holds what a listing of it gave. */
export function replaceFolderChildren(forest: FileTreeNode[], path: string, listing: FileEntry[]): FileTreeNode[] {
  const children = buildFileTree(listing)
  return withFolder(forest, path, (folder) => ({ ...folder, children, hasChildren: false, loading: false }))
}

/** A new forest in which a folder is marked as being listed, or no longer. */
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

/** The folder that holds an entry; empty at the top. */
export function folderOf(path: string): string {
  return path.slice(0, Math.max(0, path.lastIndexOf('/')))
}

/** Whether a path is the other one or lies in it, whatever separators they are written with. */
export function isSameOrAncestorPath(ancestor: string, path: string | null | undefined): boolean {
  const folder = plainPath(ancestor)
  const inner = plainPath(path ?? '')
  return folder !== '' && (inner === folder || inner.startsWith(`${folder}/`))
}

function plainPath(path: string): string {
  return path.replaceAll('\\', '/').replace(/^\/+|(?<!\/)\/+$/g, '')
}
