export interface StreamEvent {
  name: string
  data: string
}

/** Reads server-sent events while they arrive. An event is given out once its closing empty line is there. */
export async function* readEventStream(body: ReadableStream<Uint8Array<ArrayBuffer>>): AsyncGenerator<StreamEvent> {
  let name = ''
  let data: string[] = []
  for await (const line of linesOf(body)) {
    const [, field, value = ''] = /^([^:]*):? ?(.*)$/s.exec(line) ?? []
    if (field === 'event') name = value
    if (field === 'data') data.push(value)
    if (line !== '') continue
    if (name && data.length > 0) yield { name, data: data.join('\n') }
    name = ''
    data = []
  }
}

/** The lines of an answer while they arrive, without their ends. */
export async function* linesOf(body: ReadableStream<Uint8Array<ArrayBuffer>>): AsyncGenerator<string> {
  const reader = body.pipeThrough(new TextDecoderStream()).getReader()
  let rest = ''
  try {
    for (let read = await reader.read(); !read.done; read = await reader.read()) {
      const lines = (rest + read.value).split('\n')
      rest = lines.pop() ?? ''
      for (const line of lines) yield line.replace(/\r$/, '')
    }
  } finally {
    // Whoever stops reading early frees the connection.
    await reader.cancel().catch(() => {})
  }
}
