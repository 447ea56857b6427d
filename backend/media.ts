import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { dirname, extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { MediaRef } from '../app/renderer/chat/chat-message'
import { notFound, Refusal } from './area'
import { signatureOf } from './signature'

interface KeptFile {
  name: string
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

/** Their addresses name no workspace, so all workspaces keep their files in one place. */
const files = new Map<string, KeptFile>()

/** Keeps a file and gives the reference that messages carry, with addresses that are good for everybody. */
export function keepMedia(file: KeptFile, details: Partial<MediaRef> = {}): MediaRef {
  const id = details.id ?? randomUUID()
  files.set(id, file)
  return { ...mediaRef(id), ...details }
}

/** The reference of a kept file; one of an unknown file says that it is missing. */
export function mediaRef(id: string): MediaRef {
  const file = files.get(id)
  if (!file) return { id, status: 'missing', file_name: 'deleted-file' }
  const address = sign(`/v1/media/proxy/${id}`)
  return {
    id,
    status: 'available',
    view_url: address,
    download_url: `${address}&download=true`,
    mime_type: file.type,
    file_name: file.name,
    size: file.bytes.length,
    kind: kindOf(file.type),
  }
}

/** What a kept file says, if it holds text. Each system has names of its own for the types of texts, or none. */
export function mediaText(id = ''): string | undefined {
  const { type = '', bytes } = files.get(id) ?? {}
  if (!bytes) return
  // Older programs write Vietnamese in an encoding of its own.
  const encoding = isUtf8(bytes) ? 'utf-8' : 'windows-1258'
  const isText = type.startsWith('text/') || (encoding === 'utf-8' && !type.startsWith('image/'))
  return isText ? new TextDecoder(encoding).decode(bytes) : undefined
}

/** One of the pictures and clips that lie in `samples/media`. */
export function sampleMedia(name: string, details: Partial<MediaRef> = {}): MediaRef {
  return keepMedia(sampleFile(name), details)
}

export function sampleFile(name: string): KeptFile {
  const bytes = new Uint8Array(readFileSync(join(SAMPLES, name)))
  return { name, type: TYPES[extname(name)] ?? 'application/octet-stream', bytes }
}

export function textMedia(name: string, text: string, details: Partial<MediaRef> = {}): MediaRef {
  return keepMedia(textFile(name, text), details)
}

export function textFile(name: string, text: string): KeptFile {
  return { name, type: TYPES[extname(name)] ?? 'text/plain; charset=utf-8', bytes: new TextEncoder().encode(text) }
}

/** Answers a request for a kept file, which needs no sign-in but the signature in its address. */
export function serveMedia(id: string, request: Request): Response {
  const url = new URL(request.url)
  if (url.searchParams.get('ft') !== signatureOf(url.pathname))
    throw new Refusal('FORBIDDEN', 'The address of this file is not signed')
  const file = files.get(id)
  if (!file) throw notFound('File')
  return fileResponse(file, url.searchParams.has('download'))
}

export function fileResponse({ name, type, bytes }: KeptFile, isDownload = false): Response {
  const disposition = `${isDownload ? 'attachment' : 'inline'}; filename*=UTF-8''${encodeURIComponent(name)}`
  return new Response(bytes, {
    headers: {
      'content-type': type,
      'content-length': String(bytes.length),
      'content-disposition': disposition,
      // What users upload never runs as a page of the dashboard.
      'content-security-policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'; media-src 'self'",
      'x-content-type-options': 'nosniff',
    },
  })
}

/** Adds the signature that lets everybody who knows the address read the file behind it. */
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
