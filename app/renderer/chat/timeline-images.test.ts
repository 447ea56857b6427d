import { expect, test } from 'vitest'
import type { ChatMessage, MediaItem } from './chat-message'
import { collectTimelineImages } from './timeline-images'

const say = (content: string, mediaItems: Partial<MediaItem>[] = []) =>
  ({ role: 'assistant', content, timestamp: 1, mediaItems }) as ChatMessage

test('lists every image of a conversation once, in message order', () => {
  const images = collectTimelineImages([
    say('![Chart](./reports/chart one.png?x=1) and ![](https://a.example/t%E1%BA%BFt.png "A title")', [
      { kind: 'image', viewUrl: '/v1/media/proxy/1?ft=a', fileName: 'latte.jpg', size: 3 },
      { kind: 'document', viewUrl: '/v1/media/proxy/2?ft=a' },
      { kind: 'image' },
    ]),
    say('Again ![the latte](/v1/media/proxy/1?ft=b), ![net](/v1/files/(old)/net.png)'),
  ])
  expect(images.map(({ src, alt, fileName }) => [src, alt, fileName])).toEqual([
    ['/v1/media/proxy/1?ft=a', 'latte.jpg', 'latte.jpg'],
    ['/v1/files/reports/chart%20one.png?x=1', 'Chart', 'Chart'],
    ['https://a.example/t%E1%BA%BFt.png', '', 'tết.png'],
    ['/v1/files/(old)/net.png', 'net', 'net'],
  ])
})

test.each([' ', '![', '![a](', '![a](b "', '![a](b(c)', '(a)'])('handles texts full of %j within a second', (piece) => {
  const start = performance.now()
  collectTimelineImages([say(`![a](${piece.repeat(50_000 / piece.length)}`)])
  expect(performance.now() - start).toBeLessThan(1000)
})
