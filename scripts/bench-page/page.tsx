import type { ComponentType } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import ReactMarkdown from 'react-markdown'
import { Streamdown } from 'streamdown'
import { translatorReady } from '@/foundation/texts/translator'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { longAnswer } from './answer'
import '@/foundation/ui/theme.css'

/** What an answer is streamed through. The others run as they come, without plugins that would cost them more. */
const RENDERERS: Record<string, ComponentType<{ text: string }>> = {
  dashboard: ({ text }) => <MarkdownRenderer content={text} />,
  streamdown: ({ text }) => <Streamdown>{text}</Streamdown>,
  'react-markdown': ({ text }) => <ReactMarkdown>{text}</ReactMarkdown>,
}

let root: Root | undefined
let Renderer: ComponentType<{ text: string }> | undefined
let answer = ''

const page = {
  /** An empty text in a column as wide as the chat's. */
  async open(renderer: string, length: number) {
    await translatorReady
    root?.unmount()
    document.body.innerHTML = '<main style="width: 45rem; margin: auto"></main>'
    root = createRoot(document.body.firstElementChild as HTMLElement)
    Renderer = RENDERERS[renderer]
    answer = longAnswer(length)
  },
  /** Lets the answer arrive up to each of these lengths, with its end in view, and waits until that is painted. */
  async grow(lengths: number[]) {
    for (const length of lengths) {
      if (Renderer) root?.render(<Renderer text={answer.slice(0, length)} />)
      await nextFrame()
      scrollTo(0, document.body.scrollHeight)
      await nextFrame()
    }
  },
}

function nextFrame(): Promise<unknown> {
  return new Promise(requestAnimationFrame)
}

export type StreamingPage = typeof page
Object.assign(window, { streaming: page })
