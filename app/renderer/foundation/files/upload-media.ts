import { LostResponseError } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { serverTime } from '@/foundation/connection/server-clock'
import { waitForReconnect } from '@/foundation/connection/wait-for-reconnect'
import { hasSessionChanged, useAuthStore } from '@/foundation/session/auth-store'

/** An uploaded file, which a message or a document can refer to by its `uuid`. */
interface UploadedMedia {
  uuid: string
  filename: string
  mime_type: string
}

/** Uploads a file before the message or document that will refer to it. With `teamId` it belongs to that team. */
export async function uploadMedia(http: HttpClient, file: File, teamId?: string): Promise<UploadedMedia> {
  const fields: Record<string, string> = teamId ? { team_id: teamId } : {}
  const { uuid, filename, mime_type } = await uploadWithRetry<Partial<UploadedMedia>>(
    http,
    '/v1/media/upload',
    file,
    fields,
  )
  return { uuid: uuid ?? '', filename: filename || file.name, mime_type: mime_type || file.type }
}

/**
 * Uploads a file that stays invisible until something refers to it. If the response is lost, the upload is repeated,
 * because a duplicate does no harm. It isn't repeated after the computer has slept: by then the user no longer expects
 * a message to be sent.
 */
export async function uploadWithRetry<Result>(
  http: HttpClient,
  url: string,
  file: File,
  fields: Record<string, string> = {},
): Promise<Result> {
  const sender = useAuthStore.getState()
  const form = new FormData()
  form.append('file', file)
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  for (let attempt = 1; ; attempt += 1) {
    const sleep = watchSleep()
    try {
      return await http.upload<Result>(url, form)
    } catch (failure) {
      if (!(failure instanceof LostResponseError) || attempt === MAX_ATTEMPTS || sleep.wasThere()) throw failure
      // The WebSocket notices a lost connection a moment later than the upload.
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
      await waitForReconnect(useAuthStore, { isMutation: true })
      if (hasSessionChanged(sender, useAuthStore.getState())) throw failure
    } finally {
      sleep.end()
    }
  }
}

const MAX_ATTEMPTS = 3
const PAUSE = 1000

/** Detects whether the computer has slept: its clock continues then, but timers don't. */
function watchSleep() {
  let awakeAt = serverTime()
  let hasSlept = false
  function wasThere() {
    hasSlept ||= serverTime() - awakeAt > MAX_TICK_INTERVAL
    awakeAt = serverTime()
    return hasSlept
  }
  const timer = setInterval(wasThere, PAUSE)
  return { wasThere, end: () => clearInterval(timer) }
}

/** In milliseconds. The browser runs the timers of a hidden tab only once a minute. */
const MAX_TICK_INTERVAL = 90_000
