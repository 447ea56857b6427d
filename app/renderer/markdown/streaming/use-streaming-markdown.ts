import { startTransition, useEffect, useReducer, useState } from 'react'
import { createStreamingParser, type MarkdownView } from './streaming-markdown'

/** Parses a text that may be streamed. Long texts are rendered in steps, so that the page stays responsive. */
export function useStreamingMarkdown(content: string): MarkdownView {
  const [parse] = useState(() => createStreamingParser(CHARACTERS_PER_RENDER))
  const [turn, continueParsing] = useReducer((count: number) => count + 1, 0)
  const view = parse(content, turn)

  useEffect(() => {
    if (!view.isComplete) startTransition(continueParsing)
  }, [view])

  return view
}

const CHARACTERS_PER_RENDER = 2_048
