export interface StreamEvent {
  name: string
  data: string
}

/** Parses server-sent events while they arrive. An event is complete, and is returned, at its empty line. */
export async function* readEventStream(body: ReadableStream<Uint8Array<ArrayBuffer>>): AsyncGenerator<StreamEvent> {
  let name = ''
  let data: string[] = []
  for await (const line of readLines(body)) {
    const [, field, value = ''] = /^([^:]*):? ?(.*)$/s.exec(line) ?? []
    if (field === 'event') name = value
    if (field === 'data') data.push(value)
    if (line !== '') continue
    if (name && data.length > 0) yield { name, data: data.join('\n') }
    name = ''
    data = []
  }
}

/** Returns the lines of a response body while they arrive, without their line breaks. */
export async function* readLines(body: ReadableStream<Uint8Array<ArrayBuffer>>): AsyncGenerator<string> {
  const reader = body.pipeThrough(new TextDecoderStream()).getReader()
  let rest = ''
  try {
    for (let read = await reader.read(); !read.done; read = await reader.read()) {
      const lines = (rest + read.value).split('\n')
      rest = lines.pop() ?? ''
      for (const line of lines) yield line.replace(/\r$/, '')
    }
  } finally {
    // Closes the connection if the caller stops reading early.
    await reader.cancel().catch(() => {})
  }
}
