import { randomUUID } from 'node:crypto'
import { gunzipSync, gzipSync } from 'node:zlib'
import { type Call, defineArea, eventStream, notFound } from '../area'

/** Finished archives by their download id. */
export const downloads = defineArea<Map<string, Uint8Array<ArrayBuffer>>>({
  name: 'downloads',
  seed: () => new Map(),
  routes: {
    'GET /v1/downloads/:id': ({ state, path }) => {
      const bytes = state.get(path.id ?? '')
      if (!bytes) throw notFound('Download')
      return new Response(bytes, { headers: { 'content-type': 'application/gzip' } })
    },
  },
})

type Of = Pick<Call<unknown>, 'stateOf'>

/** Stores `content` as an archive, and returns its download URL. */
export function offerArchive({ stateOf }: Of, file_name: string, content: unknown) {
  const id = randomUUID()
  stateOf(downloads).set(id, new Uint8Array(gzipSync(JSON.stringify(content))))
  return { download_url: `/v1/downloads/${id}`, file_name }
}

/** Returns the content of an uploaded archive, or undefined if this backend didn't create it. */
export async function readArchive(request: Request, field = 'file'): Promise<Record<string, unknown> | undefined> {
  const file = (await request.formData()).get(field)
  if (!(file instanceof File)) return
  try {
    const bytes = new Uint8Array(await file.arrayBuffer())
    const isPacked = bytes[0] === 0x1f && bytes[1] === 0x8b
    return JSON.parse(new TextDecoder().decode(isPacked ? gunzipSync(bytes) : bytes))
  } catch {
    return
  }
}

const STEP = 200

/** Streams the progress of a long operation, phase by phase, and finally the result of `finish`, or its error. */
export function playOperation(phases: string[], finish: () => unknown): Response {
  return eventStream(async (write, signal) => {
    for (const [current, phase] of phases.entries()) {
      const step = { phase, current, total: phases.length }
      write('progress', { ...step, status: 'running' })
      await new Promise((resolve) => setTimeout(resolve, STEP))
      if (signal.aborted) return
      write('progress', { ...step, current: current + 1, status: 'done' })
    }
    try {
      write('complete', await finish())
    } catch (error) {
      write('error', { phase: phases.at(-1), detail: (error as Error).message })
    }
  })
}
