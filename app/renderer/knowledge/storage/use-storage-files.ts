import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { FileContent } from '@/files/file-browser'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import {
  buildFileTree,
  type FileEntry,
  type FileTreeNode,
  folderOf,
  replaceFolderChildren,
  setNodeLoading,
} from '@/foundation/files/file-tree'
import { useTexts } from '@/foundation/texts/use-texts'
import { nameOf } from './storage-paths'

const FILES = '/v1/storage/files'
const TREE = ['storage-files']

/** A whole path travels as one segment. */
const fileAddress = (path: string) => `${FILES}/${pathSegment(path)}`

/** What the workspace has stored, as far as it was listed. Nothing is kept once the screen is left. */
export function useStorageTree() {
  const http = useHttp()
  const [isReloading, setReloading] = useState(false)
  const [tree, setTree] = useState<{ of?: FileTreeNode[]; nodes: FileTreeNode[] }>({ nodes: [] })
  const query = useQuery({
    queryKey: TREE,
    queryFn: async () => {
      const { files } = await http.get<{ files?: FileEntry[] | null }>(FILES)
      // Ten thousand files are read, put in order and drawn each in a task of its own.
      await new Promise((resolve) => setTimeout(resolve))
      return buildFileTree(files ?? [])
    },
    // Every listing builds the tree anew, even an equal one: what was listed below it may be out of date.
    structuralSharing: false,
    refetchOnWindowFocus: false,
    gcTime: 0,
  })
  if (query.data && query.data !== tree.of) setTree({ of: query.data, nodes: query.data })
  const change = (next: (nodes: FileTreeNode[]) => FileTreeNode[]) =>
    setTree((now) => ({ ...now, nodes: next(now.nodes) }))

  return {
    query,
    tree: tree.nodes,
    /** Not when it is read again by itself, as after a lost connection: folders that are open stay so. */
    isLoading: query.isPending || isReloading,
    /** A quiet one keeps what is open. */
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
        // The folder offers to be listed again.
        change((nodes) => setNodeLoading(nodes, folder, false))
      }
    },
  }
}

/** Reads and changes single entries. */
export function useStorageEntries() {
  const { t } = useTexts('storage')
  const http = useHttp()
  const remove = useChange({
    send: (path: string) => http.delete(fileAddress(path)),
    staleWhenLost: [TREE],
    done: t('toast.deleted'),
    failed: t('toast.deleteFailed'),
  })
  const move = useChange({
    send: ({ from, to }: { from: string; to: string }) =>
      http.put(`/v1/storage/move?from=${encodeURIComponent(from)}&to=${encodeURIComponent(to)}`),
    staleWhenLost: [TREE],
    done: (_, { to }) => t('toast.moved', { name: nameOf(to), folder: folderOf(to) || t('search.root') }),
    failed: t('toast.moveFailed'),
  })
  // After a break it is over only once the line is back, so that the files behind it don't all fail.
  const upload = useChange({
    send: ({ file, folder }: { file: File; folder: string }, { http }) => {
      const form = new FormData()
      form.append('file', file)
      return http.upload(folder ? `${FILES}?path=${encodeURIComponent(folder)}` : FILES, form)
    },
    staleWhenLost: [TREE],
    // Beside the file.
    failed: false,
  })
  return {
    remove,
    move,
    /** A long text comes as it is: taking millions of letters out of JSON would hold up the page. */
    read: async (path: string, size = 0): Promise<FileContent> => {
      if (size < LONG_TEXT) return http.get(fileAddress(path))
      const bytes = await http.fetchBlob(fileAddress(path), { raw: true })
      return { path, size: bytes.size, content: await bytes.text() }
    },
    fetchBytes: (path: string, download?: boolean) => http.fetchBlob(fileAddress(path), { raw: true, download }),
    upload,
  }
}

const LONG_TEXT = 500_000
