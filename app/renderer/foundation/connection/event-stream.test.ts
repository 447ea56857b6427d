import { expect, test } from 'vitest'
import { readEventStream, type StreamEvent } from './event-stream'

const TEXT =
  'event: progress\ndata: {"a":"Đà Nẵng\u2028"}\n\n: still here\n\nevent: complete\r\ndata: {\r\ndata: }\r\n\r\n'
const EVENTS = [
  { name: 'progress', data: '{"a":"Đà Nẵng\u2028"}' },
  { name: 'complete', data: '{\n}' },
]

async function read(chunks: Uint8Array<ArrayBuffer>[]): Promise<StreamEvent[]> {
  const events: StreamEvent[] = []
  const body = new ReadableStream<Uint8Array<ArrayBuffer>>({
    start(controller) {
      for (const chunk of chunks) controller.enqueue(chunk)
      controller.close()
    },
  })
  for await (const event of readEventStream(body)) events.push(event)
  return events
}

test('returns the same events wherever the response is split', async () => {
  const bytes = new TextEncoder().encode(TEXT)
  for (let at = 0; at <= bytes.length; at += 1)
    expect(await read([bytes.slice(0, at), bytes.slice(at)]), `cut at ${at}`).toEqual(EVENTS)
  expect(await read([...bytes].map((byte) => Uint8Array.of(byte)))).toEqual(EVENTS)
})

test('ignores events without a name, data or end', async () => {
  const text = 'data: 1\n\nevent: a\n\nevent: b\ndata: 2\n\nevent: c\ndata: 3\n'
  expect(await read([new TextEncoder().encode(text)])).toEqual([{ name: 'b', data: '2' }])
})
