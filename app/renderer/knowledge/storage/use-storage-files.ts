import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { FileContent } from '@/files/file-browser'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import {
  buildFileTree,
  type FileEntry,
  type FileTreeNode,
  parentFolder,
  replaceFolderChildren,
  setNodeLoading,
} from '@/foundation/files/file-tree'
import { useTexts } from '@/foundation/texts/use-texts'
import { nameOf } from './storage-paths'

const FILES = '/v1/storage/files'
const TREE = ['storage-files']

/** The whole path is encoded as a single segment. */
const fileEndpoint = (path: string) => `${FILES}/${pathSegment(path)}`

/** The workspace's files, as far as their folders have been loaded. Nothing is cached when the user leaves the page. */
export function useStorageTree() {
  const http = useHttp()
  const [isReloading, setReloading] = useState(false)
  const [tree, setTree] = useState<{ of?: FileTreeNode[]; nodes: FileTreeNode[] }>({ nodes: [] })
  const query = useQuery({
    queryKey: TREE,
    queryFn: async () => {
      const { files } = await http.get<{ files?: FileEntry[] | null }>(FILES)
      // Splits the work for ten thousand files into several tasks, so that the page stays responsive.
      await new Promise((resolve) => setTimeout(resolve))
      return buildFileTree(files ?? [])
    },
    // Every response must create a new tree, even if it is equal: the folders that were loaded later may be outdated.
    structuralSharing: false,
    refetchOnWindowFocus: false,
    gcTime: 0,
  })
  if (query.data && query.data !== tree.of) setTree({ of: query.data, nodes: query.data })
  const change = (next: (nodes: FileTreeNode[]) => FileTreeNode[]) =>
    setTree((current) => ({ ...current, nodes: next(current.nodes) }))

  return {
    query,
    tree: tree.nodes,
    /** False during automatic refetches, such as after a reconnect, so that open folders stay open. */
    isLoading: query.isPending || isReloading,
    /** With "quietly", open folders stay open. */
    reload: async (how?: 'quietly') => {
      setReloading(how !== 'quietly')
      await query.refetch()
      setReloading(false)
    },
    loadFolder: async (folder: string) => {
      change((nodes) => setNodeLoading(nodes, folder, true))
      try {
        const { files } = await http.get<{ files?: FileEntry[] | null }>(FILES, { path: folder })
        change((nodes) => replaceFolderChildren(nodes, folder, files ?? []))
      } catch {
        // The tree offers to load the folder again.
        change((nodes) => setNodeLoading(nodes, folder, false))
      }
    },
  }
}

/** Functions to read and change single files and folders. */
export function useStorageEntries() {
  const { t } = useTexts('storage')
  const http = useHttp()
  const remove = useAppMutation({
    mutationFn: (path: string) => http.delete(fileEndpoint(path)),
    invalidatesWhenLost: [TREE],
    successToast: t('toast.deleted'),
    errorToast: t('toast.deleteFailed'),
  })
  const move = useAppMutation({
    mutationFn: ({ from, to }: { from: string; to: string }) =>
      http.put(`/v1/storage/move?from=${encodeURIComponent(from)}&to=${encodeURIComponent(to)}`),
    invalidatesWhenLost: [TREE],
    successToast: (_, { to }) => t('toast.moved', { name: nameOf(to), folder: parentFolder(to) || t('search.root') }),
    errorToast: t('toast.moveFailed'),
  })
  // After a lost response, this only rejects once reconnected. Otherwise all remaining files would fail, too.
  const upload = useAppMutation({
    mutationFn: ({ file, folder }: { file: File; folder: string }, { http }) => {
      const form = new FormData()
      form.append('file', file)
      return http.upload(folder ? `${FILES}?path=${encodeURIComponent(folder)}` : FILES, form)
    },
    invalidatesWhenLost: [TREE],
    // The dialog shows the error next to the file.
    errorToast: false,
  })
  return {
    remove,
    move,
    /** Long texts are loaded without JSON, because parsing millions of characters would block the page. */
    read: async (path: string, size = 0): Promise<FileContent> => {
      if (size < LONG_TEXT) return http.get(fileEndpoint(path))
      const bytes = await http.fetchBlob(fileEndpoint(path), { raw: true })
      return { path, size: bytes.size, content: await bytes.text() }
    },
    fetchBytes: (path: string, download?: boolean) => http.fetchBlob(fileEndpoint(path), { raw: true, download }),
    upload,
  }
}

const LONG_TEXT = 500_000
