import type { GeneratedMedia } from '@/chat/chat-message'

/** A question and its answer, in the short notation of the samples. */
export interface Exchange {
  ask: string
  userFiles?: SampleFile[]
  think?: string
  /** The outcome "error" means that the call failed, "screenshot" that it returned a screenshot. */
  tools?: [name: string, args: Record<string, unknown>, result: string, outcome?: 'error' | 'screenshot'][]
  say: string
  agentFiles?: SampleFile[]
  generated?: GeneratedMedia
  /** The id of the task that the answer starts. `steps` contains the steps that are done. */
  task?: string
  steps?: {
    key: string
    title: string
    call: [name: string, args: Record<string, unknown>, result: string]
    said: string
  }[]
}

export type SampleFile = { sample: string; prompt?: string } | { text: string; content: string }
