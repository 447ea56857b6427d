import type { GeneratedMedia } from '@/chat/chat-message'

/** One question and its answer, as the samples write them down. */
export interface Exchange {
  ask: string
  sends?: SampleFile[]
  think?: string
  /** Name, arguments and result of each call. "error": it failed; "screenshot": it left a picture for inspection. */
  tools?: [name: string, args: Record<string, unknown>, result: string, outcome?: 'error' | 'screenshot'][]
  say: string
  gives?: SampleFile[]
  generated?: GeneratedMedia
  /** The task that the answer begins, and what was done in its steps so far. */
  task?: string
  steps?: {
    key: string
    title: string
    call: [name: string, args: Record<string, unknown>, result: string]
    said: string
  }[]
}

export type SampleFile = { sample: string; prompt?: string } | { text: string; content: string }
