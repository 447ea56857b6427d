import { randomUUID } from 'node:crypto'
import { gunzipSync, gzipSync } from 'node:zlib'
import { type Call, defineArea, eventStream, notFound } from '../area'

/** Finished archives, kept for whoever asked for them. */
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

type Of = Pick<Call<unknown>, 'of'>

/** Keeps what an archive is to hold, and tells where it can be fetched. */
export function offerArchive({ of }: Of, file_name: string, content: unknown) {
  const id = randomUUID()
  of(downloads).set(id, new Uint8Array(gzipSync(JSON.stringify(content))))
  return { download_url: `/v1/downloads/${id}`, file_name }
}

/** What a sent archive holds. Only archives that were made here can be read. */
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

/** A long operation: its phases one after the other, then how it ended. What `finish` throws is told as its failure. */
export function playOperation(phases: string[], finish: () => unknown): Response {
  return eventStream(async (write, gone) => {
    for (const [current, phase] of phases.entries()) {
      const step = { phase, current, total: phases.length }
      write('progress', { ...step, status: 'running' })
      await new Promise((resolve) => setTimeout(resolve, STEP))
      if (gone.aborted) return
      write('progress', { ...step, current: current + 1, status: 'done' })
    }
    try {
      write('complete', await finish())
    } catch (failure) {
      write('error', { phase: phases.at(-1), detail: (failure as Error).message })
    }
  })
}
