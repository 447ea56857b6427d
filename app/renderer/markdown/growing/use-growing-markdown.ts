import { startTransition, useEffect, useReducer, useState } from 'react'
import { type MarkdownView, readGrowingMarkdown } from './growing-markdown'

/** A long text that is there at once appears part by part, so that the page stays quick meanwhile. */
export function useGrowingMarkdown(content: string): MarkdownView {
  const [read] = useState(() => readGrowingMarkdown(AT_ONCE))
  const [turn, goOn] = useReducer((count: number) => count + 1, 0)
  const view = read(content, turn)

  useEffect(() => {
    if (!view.isWhole) startTransition(goOn)
  }, [view])

  return view
}

const AT_ONCE = 2_048
