import type { HttpClient } from '@/foundation/connection/http-client'

/** A file that the server keeps until a message or a document names it. */
interface UploadedMedia {
  uuid: string
  filename: string
  mime_type: string
}

/** Sends a file ahead of what it belongs to; for a workspace's team where one is given. */
export async function uploadMedia(http: HttpClient, file: File, teamId?: string): Promise<UploadedMedia> {
  const form = new FormData()
  form.append('file', file)
  if (teamId) form.append('team_id', teamId)
  const { uuid, filename, mime_type } = await http.upload<Partial<UploadedMedia>>('/v1/media/upload', form)
  return { uuid: uuid ?? '', filename: filename || file.name, mime_type: mime_type || file.type }
}
