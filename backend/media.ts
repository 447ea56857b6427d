import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { dirname, extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { MediaRef } from '../app/renderer/chat/chat-message'
import { notFound, RequestError } from './area'
import { signatureOf } from './signature'

interface StoredFile {
  name: string
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

/** Shared by all workspaces, because the URLs of media files don't name a workspace. */
const files = new Map<string, StoredFile>()

/** Stores a file, and returns the reference that messages contain. Its signed URLs work without a sign-in. */
export function storeMedia(file: StoredFile, details: Partial<MediaRef> = {}): MediaRef {
  const id = details.id ?? randomUUID()
  files.set(id, file)
  return { ...mediaRef(id), ...details }
}

/** Returns the reference of a stored file. The reference of an unknown file has the status "missing". */
export function mediaRef(id: string): MediaRef {
  const file = files.get(id)
  if (!file) return { id, status: 'missing', file_name: 'deleted-file' }
  const url = sign(`/v1/media/proxy/${id}`)
  return {
    id,
    status: 'available',
    view_url: url,
    download_url: `${url}&download=true`,
    mime_type: file.type,
    file_name: file.name,
    size: file.bytes.length,
    kind: kindOf(file.type),
  }
}

/**
 * Returns the text of a stored file, or undefined if it isn't a text. The media type isn't enough to decide this,
 * because operating systems name the types of text files differently, or not at all.
 */
export function mediaText(id = ''): string | undefined {
  const { type = '', bytes } = files.get(id) ?? {}
  if (!bytes) return
  // Older programs save Vietnamese texts as Windows-1258.
  const encoding = isUtf8(bytes) ? 'utf-8' : 'windows-1258'
  const isText = type.startsWith('text/') || (encoding === 'utf-8' && !type.startsWith('image/'))
  return isText ? new TextDecoder(encoding).decode(bytes) : undefined
}

/** Stores a file from `samples/media`, and returns its reference. */
export function sampleMedia(name: string, details: Partial<MediaRef> = {}): MediaRef {
  return storeMedia(sampleFile(name), details)
}

export function sampleFile(name: string): StoredFile {
  const bytes = new Uint8Array(readFileSync(join(SAMPLES, name)))
  return { name, type: TYPES[extname(name)] ?? 'application/octet-stream', bytes }
}

export function textMedia(name: string, text: string, details: Partial<MediaRef> = {}): MediaRef {
  return storeMedia(textFile(name, text), details)
}

export function textFile(name: string, text: string): StoredFile {
  return { name, type: TYPES[extname(name)] ?? 'text/plain; charset=utf-8', bytes: new TextEncoder().encode(text) }
}

/** Serves a stored file. The request needs no sign-in, but the signature in the file's URL. */
export function serveMedia(id: string, request: Request): Response {
  const url = new URL(request.url)
  if (url.searchParams.get('ft') !== signatureOf(url.pathname))
    throw new RequestError('FORBIDDEN', 'The address of this file is not signed')
  const file = files.get(id)
  if (!file) throw notFound('File')
  return fileResponse(file, url.searchParams.has('download'))
}

export function fileResponse({ name, type, bytes }: StoredFile, isDownload = false): Response {
  const disposition = `${isDownload ? 'attachment' : 'inline'}; filename*=UTF-8''${encodeURIComponent(name)}`
  return new Response(bytes, {
    headers: {
      'content-type': type,
      'content-length': String(bytes.length),
      'content-disposition': disposition,
      // Uploaded pages must not run scripts with the origin of the dashboard.
      'content-security-policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'; media-src 'self'",
      'x-content-type-options': 'nosniff',
    },
  })
}

/** Adds a signature to a path. Anyone who knows the signed URL can read the file. */
function sign(path: string): string {
  return `${path}?ft=${signatureOf(path)}`
}

function kindOf(type: string): string {
  const [main = ''] = type.split('/')
  if (['image', 'video', 'audio'].includes(main)) return main
  return /json|javascript|typescript|sql/.test(type) ? 'code' : 'document'
}

const SAMPLES = join(dirname(fileURLToPath(import.meta.url)), 'samples/media')

const TYPES: Record<string, string | undefined> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.webm': 'video/webm',
  '.wav': 'audio/wav',
  '.md': 'text/markdown; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.json': 'application/json',
  '.sql': 'application/sql',
}
