import type { FileEntry } from '@/foundation/files/file-tree'
import { allow, defineArea, notFound, RequestError } from '../area'
import { sampleStorage } from '../samples/storage'
import { fold } from '../search'

/** Files by path. A folder exists as long as it contains a file. */
export const storage = defineArea<Map<string, Uint8Array<ArrayBuffer>>>({
  name: 'storage',
  seed: ({ slug }) => (slug === 'lotus-coffee' ? sampleStorage() : new Map()),
  routes: {
    'GET /v1/storage/files': allow('admin', ({ state, query }) => ({ files: listing(state, query.get('path') ?? '') })),
    'GET /v1/storage/files/:path': allow('admin', ({ state, path: { path = '' }, query }) => {
      const bytes = state.get(path)
      if (!bytes) throw notFound('File')
      if (query.get('raw') === 'true')
        return new Response(bytes, { headers: { 'content-type': 'application/octet-stream' } })
      return { path, content: new TextDecoder().decode(bytes), size: bytes.length }
    }),
    'DELETE /v1/storage/files/:path': allow('admin', ({ state, path: { path = '' } }) => {
      const paths = pathsWithin(state, path)
      if (paths.length === 0) throw notFound('File')
      if (paths.some(isProtected)) throw new RequestError('FORBIDDEN', 'This file belongs to the system')
      for (const one of paths) state.delete(one)
    }),
    'POST /v1/storage/files': allow('admin', async ({ state, query, request }) => {
      const file = (await request.formData()).get('file')
      if (!(file instanceof File)) throw new RequestError('INVALID_REQUEST', 'The form holds no file')
      const folder = query.get('path')
      const path = folder ? `${folder}/${file.name}` : file.name
      const bytes = new Uint8Array(await file.arrayBuffer())
      // After a lost response, the same file is uploaded again.
      const known = state.get(path)
      const isSame = known && Buffer.from(known).equals(bytes)
      if (pathsWithin(state, path).length > 0 && !isSame)
        throw new RequestError('ALREADY_EXISTS', `There is a "${path}" already`)
      state.set(path, bytes)
    }),
    'PUT /v1/storage/move': allow('admin', ({ state, query }) => {
      const from = query.get('from') ?? ''
      const to = query.get('to') ?? ''
      const moved = pathsWithin(state, from)
      if (moved.length === 0) throw notFound('File')
      if (moved.some(isProtected)) throw new RequestError('FORBIDDEN', 'This file belongs to the system')
      if (pathsWithin(state, to).length > 0) throw new RequestError('ALREADY_EXISTS', `There is a "${to}" already`)
      for (const path of moved) {
        state.set(to + path.slice(from.length), state.get(path) ?? new Uint8Array())
        state.delete(path)
      }
    }),
    'POST /v1/storage/search': allow('admin', ({ state, params }) => {
      const text = fold(String(params.query))
      const all = listing(state, '', Number.POSITIVE_INFINITY)
      const found = all.filter(({ name }) => fold(name).includes(text))
      return { results: found.slice(0, 100), scanned: all.length, truncated: found.length > 100, incomplete: false }
    }),
    'GET /v1/storage/size': allow('admin', ({ state }) => sizeStream([...state.values()].map(({ length }) => length))),
  },
})

function pathsWithin(state: Map<string, unknown>, path: string): string[] {
  return [...state.keys()].filter((one) => one === path || one.startsWith(`${path}/`))
}

function isProtected(path: string): boolean {
  return path.startsWith('system/')
}

/** Lists the files and folders in a folder, including subfolders down to `levels`. */
function listing(state: Map<string, Uint8Array>, folder: string, levels = 2): FileEntry[] {
  const entries = new Map<string, FileEntry>()
  const prefix = folder ? `${folder}/` : ''
  for (const [path, { length }] of state) {
    if (!path.startsWith(prefix)) continue
    const names = path.slice(prefix.length).split('/')
    for (let depth = 1; depth <= Math.min(names.length, levels); depth += 1) {
      const isDir = depth < names.length
      const entryPath = prefix + names.slice(0, depth).join('/')
      const entry = { name: names[depth - 1] ?? '', path: entryPath, isDir, size: isDir ? 0 : length }
      entries.set(entryPath, {
        ...entry,
        hasChildren: isDir && depth === levels,
        protected: isProtected(`${entryPath}/`),
      })
    }
  }
  return [...entries.values()]
}

/** Streams the total size with pauses, like a large disk. One line is split into two chunks, as on a real network. */
function sizeStream(sizes: number[]): Response {
  const text = new TextEncoder()
  const total = sizes.reduce((sum, size) => sum + size, 0)
  const files = sizes.length
  const lines = [
    `data: {"current":${Math.floor(total / 3)},"files":${Math.floor(files / 3)}}\n\nda`,
    `ta: {"current":${Math.floor(total / 1.5)},"files":${Math.floor(files / 1.5)}}\n\n`,
    `data: {"done":true,"total":${total},"files":${files},"cached":false}\n\n`,
  ]
  const body = new ReadableStream({
    async pull(controller) {
      const line = lines.shift()
      if (line === undefined) return controller.close()
      await new Promise((resolve) => setTimeout(resolve, 150))
      controller.enqueue(text.encode(line))
    },
  })
  return new Response(body, { headers: { 'content-type': 'text/event-stream' } })
}
