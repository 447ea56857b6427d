import type { ComponentType } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import ReactMarkdown from 'react-markdown'
import { Streamdown } from 'streamdown'
import { translatorReady } from '@/foundation/texts/translator'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { longAnswer } from './answer'
import '@/foundation/ui/theme.css'

/** The renderers to compare. The two libraries run without plugins, which would make them slower. */
const RENDERERS: Record<string, ComponentType<{ text: string }>> = {
  dashboard: ({ text }) => <MarkdownRenderer content={text} />,
  streamdown: ({ text }) => <Streamdown>{text}</Streamdown>,
  'react-markdown': ({ text }) => <ReactMarkdown>{text}</ReactMarkdown>,
}

let root: Root | undefined
let Renderer: ComponentType<{ text: string }> | undefined
let answer = ''

const page = {
  /** Prepares an empty column with the width of the chat. */
  async open(renderer: string, length: number) {
    await translatorReady
    root?.unmount()
    document.body.innerHTML = '<main style="width: 45rem; margin: auto"></main>'
    root = createRoot(document.body.firstElementChild as HTMLElement)
    Renderer = RENDERERS[renderer]
    answer = longAnswer(length)
  },
  /** Renders the answer up to each of these lengths, scrolls to its end and waits for the next frame. */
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
