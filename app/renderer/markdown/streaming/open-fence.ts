import type { Code, RootContent } from 'mdast'
import { startOf } from '../parser/parse-markdown'

/** A fenced code block whose end hasn't arrived yet. Its content isn't parsed: only the closing fence matters. */
export class OpenFence {
  readonly start: number
  readonly lang: Code['lang']
  #bodyStart: number
  #closing: RegExp
  /** The offset of the last line that was examined, which may still grow. */
  #lastLine: number

  private constructor(start: number, bodyStart: number, fence: string, lang: Code['lang']) {
    this.start = start
    this.lang = lang
    this.#bodyStart = bodyStart
    this.#lastLine = bodyStart
    this.#closing = new RegExp(`^ {0,3}${fence.charAt(0)}{${fence.length},}[ \\t]*$`)
  }

  /** Creates it from the last block of the text, once the line of the opening fence is complete. */
  static of(node: RootContent, source: string, offset: number): OpenFence | undefined {
    if (node.type !== 'code') return undefined
    const start = startOf(node)
    const fence = /^(`{3,}|~{3,})/.exec(source.slice(start, start + 100))?.[0]
    const lineEnd = source.indexOf('\n', start)
    if (!fence || lineEnd < 0 || source.charAt(start - 1) !== '\n') return undefined
    return new OpenFence(offset + start, offset + lineEnd + 1, fence, node.lang)
  }

  /** Returns the code so far. `end` is the end of the block, once later text can't change it. */
  read(text: string): { value: string; isClosed: boolean; end?: number } {
    for (;;) {
      const lineEnd = text.indexOf('\n', this.#lastLine)
      const line = text.slice(this.#lastLine, lineEnd < 0 ? undefined : lineEnd)
      if (this.#closing.test(line)) {
        const value = withoutLastNewline(text.slice(this.#bodyStart, this.#lastLine))
        return { value, isClosed: true, end: lineEnd < 0 ? undefined : lineEnd + 1 }
      }
      if (lineEnd < 0) return { value: withoutLastNewline(text.slice(this.#bodyStart)), isClosed: false }
      this.#lastLine = lineEnd + 1
    }
  }
}

function withoutLastNewline(text: string): string {
  return text.endsWith('\n') ? text.slice(0, -1) : text
}
