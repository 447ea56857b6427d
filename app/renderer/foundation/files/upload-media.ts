import { LostAnswer } from '@/foundation/connection/api-error'
import { blinkOver } from '@/foundation/connection/blink-over'
import type { HttpClient } from '@/foundation/connection/http-client'
import { serverTime } from '@/foundation/connection/server-clock'
import { hasLeft, useAuthStore } from '@/foundation/session/auth-store'

/** A file that the server keeps until a message or a document names it. */
interface UploadedMedia {
  uuid: string
  filename: string
  mime_type: string
}

/** Sends a file ahead of what it belongs to; for a workspace's team where one is given. */
export async function uploadMedia(http: HttpClient, file: File, teamId?: string): Promise<UploadedMedia> {
  const fields: Record<string, string> = teamId ? { team_id: teamId } : {}
  const { uuid, filename, mime_type } = await uploadAhead<Partial<UploadedMedia>>(
    http,
    '/v1/media/upload',
    file,
    fields,
  )
  return { uuid: uuid ?? '', filename: filename || file.name, mime_type: mime_type || file.type }
}

/**
 * Sends a file that shows nowhere until something names it. Where the line breaks meanwhile it is sent again, since a
 * second one does no harm; not after a sleep of the computer, when what names it would surprise people.
 */
export async function uploadAhead<Answer>(
  http: HttpClient,
  address: string,
  file: File,
  fields: Record<string, string> = {},
): Promise<Answer> {
  const sender = useAuthStore.getState()
  const form = new FormData()
  form.append('file', file)
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  for (let attempt = 1; ; attempt += 1) {
    const sleep = watchSleep()
    try {
      return await http.upload<Answer>(address, form)
    } catch (failure) {
      if (!(failure instanceof LostAnswer) || attempt === MOST_ATTEMPTS || sleep.wasThere()) throw failure
      // The socket notices a moment later that the server is gone.
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
      await blinkOver(useAuthStore, { changes: true })
      if (hasLeft(sender, useAuthStore.getState())) throw failure
    } finally {
      sleep.end()
    }
  }
}

const MOST_ATTEMPTS = 3
const PAUSE = 1000

/** While a computer sleeps its clock goes on, but no timer. */
function watchSleep() {
  let awakeAt = serverTime()
  let hasSlept = false
  function wasThere() {
    hasSlept ||= serverTime() - awakeAt > LONGEST_TICK
    awakeAt = serverTime()
    return hasSlept
  }
  const timer = setInterval(wasThere, PAUSE)
  return { wasThere, end: () => clearInterval(timer) }
}

/** In milliseconds. The timers of a hidden tab run once a minute. */
const LONGEST_TICK = 90_000
