import type { FileTreeNode } from '@/foundation/files/file-tree'

/** A line of the tree: an entry, or the offer to list what a folder holds. */
export interface TreeRow {
  key: string
  node: FileTreeNode
  depth: number
  isOpen: boolean
  /** Stands under its folder, `node`, whose entries aren't listed yet. */
  offersMore?: boolean
}

/** Which folders were opened or closed. Without a word top-level folders are open and the others closed. */
export type OpenFolders = ReadonlyMap<string, boolean>

export function canLoadMore({ hasChildren, children, loading }: FileTreeNode): boolean {
  return !!hasChildren && children.length === 0 && !loading
}

/** All lines that show, from top to bottom. */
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

/** A closed folder forgets what was open in it. */
export function withFolder(open: OpenFolders, path: string, isOpen: boolean): OpenFolders {
  const kept = [...open].filter(([folder]) => isOpen || !folder.startsWith(`${path}/`))
  return new Map(kept).set(path, isOpen)
}

/** Whether a dragged entry can be dropped on a folder: not on itself, nor into itself. */
export function canDrop(source: string, folder: string): boolean {
  return folder !== source && !folder.startsWith(`${source}/`)
}
