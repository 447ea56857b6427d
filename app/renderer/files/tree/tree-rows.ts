import type { FileTreeNode } from '@/foundation/files/file-tree'

/** A row of the tree: an entry, or the button that loads a folder's entries. */
export interface TreeRow {
  key: string
  node: FileTreeNode
  depth: number
  isOpen: boolean
  /** The row is a button that loads the entries of `node`. */
  offersMore?: boolean
}

/** The folders that the user has opened or closed. By default, only top-level folders are open. */
export type OpenFolders = ReadonlyMap<string, boolean>

export function canLoadMore({ hasChildren, children, loading }: FileTreeNode): boolean {
  return !!hasChildren && children.length === 0 && !loading
}

/** All visible rows from top to bottom. */
export function rowsOf(tree: FileTreeNode[], open: OpenFolders): TreeRow[] {
  const rows: TreeRow[] = []
  const add = (nodes: FileTreeNode[], depth: number) => {
    for (const node of nodes) {
      const isOpen = node.isDir && (open.get(node.path) ?? depth === 0)
      rows.push({ key: node.path, node, depth, isOpen })
      if (!isOpen) continue
      add(node.children, depth + 1)
      if (canLoadMore(node))
        rows.push({ key: `${node.path}/`, node, depth: depth + 1, isOpen: false, offersMore: true })
    }
  }
  add(tree, 0)
  return rows
}

/** Closing a folder also closes its subfolders. */
export function withFolder(open: OpenFolders, path: string, isOpen: boolean): OpenFolders {
  const kept = [...open].filter(([folder]) => isOpen || !folder.startsWith(`${path}/`))
  return new Map(kept).set(path, isOpen)
}

/** An entry can't be dropped on itself or into one of its subfolders. */
export function canDrop(source: string, folder: string): boolean {
  return folder !== source && !folder.startsWith(`${source}/`)
}
