import type { FileEntry, FileTreeNode } from '@/foundation/files/file-tree'

export function nameOf(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1)
}

export function isWithin(path: string, folder: string): boolean {
  return path === folder || path.startsWith(`${folder}/`)
}

export function findEntry(nodes: FileTreeNode[], path: string): FileEntry | undefined {
  const node = nodes.find((one) => isWithin(path, one.path))
  return node && node.path !== path ? findEntry(node.children, path) : node
}
