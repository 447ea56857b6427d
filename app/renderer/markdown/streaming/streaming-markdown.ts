import type { List, RootContent, Table } from 'mdast'
import type { ReactNode } from 'react'
import { blockElement, codeElement } from '../blocks/block-element'
import { ElementRun } from '../blocks/element-run'
import { isSameLabels, type Labels, labelsIn, NO_LABELS } from '../parser/labels'
import { parseMarkdown, startOf } from '../parser/parse-markdown'
import { collectMarks, labelsOf, type Mark, NO_REFERENCES, type References, resolveMarks } from '../parser/references'
import { appendText, findTrailingText, type PlainEnd } from './append-text'
import { OpenFence } from './open-fence'
import { OpenList } from './open-list'
import { OpenTable } from './open-table'
import { countStableBlocks, isOpenIn, lineStart } from './stable-blocks'

export interface MarkdownView {
  blocks: ReactNode[]
  references: References
  /** False or undefined while a part of the text is still unparsed. */
  isComplete?: boolean
  /** The text was never parsed completely, so no user can be reading it yet. */
  isFirstParse?: boolean
}

/**
 * Creates an incremental parser for a text that grows at its end, such as a streaming answer. Blocks that can't change
 * any more are parsed once and keep their elements, so a new chunk takes as long at the end of an answer as at its
 * start. The result is the same as parsing the whole text at once.
 *
 * To keep the page responsive, each call parses at most `maxCharacters` new characters; further calls continue. `turn`
 * isn't used: it only makes the arguments of such calls differ, for callers that are memoized.
 */
export function createStreamingParser(
  maxCharacters = Number.POSITIVE_INFINITY,
): (text: string, turn?: number) => MarkdownView {
  let current = new StreamingMarkdown(maxCharacters)
  return (text) => {
    if (text.startsWith(current.text) && !UNUSUAL.test(text.slice(current.text.length))) return current.read(text)
    const normalized = text.replace(/\r\n?/g, '\n').replaceAll('\0', '\uFFFD')
    if (!normalized.startsWith(current.text)) current = new StreamingMarkdown(maxCharacters)
    return current.read(normalized)
  }
}

const UNUSUAL = /[\r\0]/

/** Long texts are also parsed in pieces: the parser is faster with ten short texts than with a long one. */
const PIECE_LENGTH = 2_048

/** A block that later text can't change, except by defining the labels in its brackets. */
interface SettledBlock {
  /** The block's offset in the text, also used as React key. */
  key: number
  start: number
  end: number
  element: ReactNode
  marks: Mark[]
  labels: Labels
}

class StreamingMarkdown {
  text = ''
  /** False once the parser has rejected the text. */
  #isParsable = true
  #maxCharacters: number
  #wasComplete = false
  #view: MarkdownView = { blocks: [], references: NO_REFERENCES, isComplete: true }

  #settled: SettledBlock[] = []
  #run = new ElementRun({ isOnPage: true })
  /** The offset from which on the text may still change its meaning. */
  #unsettledStart = 0

  /** The long list or table that begins there. Its items or rows are settled one by one. */
  #open: OpenList | OpenTable | undefined
  #openMarks: Mark[] = []
  #fence: OpenFence | undefined

  #tail: RootContent[] = []
  #tailElements: ReactNode[] = []
  #render: (node: RootContent, index: number) => ReactNode = () => null
  #end: PlainEnd | undefined

  /** All definitions and footnote references of the text, and the labels that are defined. */
  #marks: Mark[] = []
  #labels = NO_LABELS
  #references = NO_REFERENCES

  constructor(maxCharacters: number) {
    this.#maxCharacters = maxCharacters
  }

  read(text: string): MarkdownView {
    if (text === this.text) return this.#view
    try {
      if (this.#isParsable) this.#parseNext(text)
    } catch {
      this.#isParsable = false
    }
    if (!this.#isParsable) this.#showPlain(text)
    return this.#view
  }

  #parseNext(text: string) {
    const goal = Math.min(text.length, this.text.length + this.#maxCharacters)
    while (this.text.length < goal) {
      const length = this.text.length + Math.max(PIECE_LENGTH, this.text.length - this.#unsettledStart)
      this.#growTo(text.slice(0, length))
    }
    const blocks = this.#run.with(this.#tailElements)
    const isComplete = this.text === text
    this.#wasComplete ||= isComplete
    this.#view = { blocks, references: this.#references, isComplete, isFirstParse: !this.#wasComplete }
  }

  /** Shows the text without formatting, because the parser rejected it. */
  #showPlain(text: string) {
    const block = blockElement({ type: 'html', value: text }, 0, () => false)
    this.#view = { blocks: [block], references: NO_REFERENCES, isComplete: true }
    this.text = text
  }

  #growTo(text: string) {
    const added = text.slice(this.text.length)
    this.text = text
    if (this.#end && appendText(this.#end, added)) this.#renderEndAgain()
    else this.#parse()
  }

  #renderEndAgain() {
    const index = this.#tail.length - 1
    const last = this.#tail[index]
    if (last) this.#tailElements = this.#tailElements.with(index, this.#render(last, index))
  }

  #parse() {
    this.#end = undefined
    if (this.#fence && !this.#readFence(this.#fence)) return

    // Concatenating creates a new string. A mere slice would keep each previous version of the text in memory.
    const source = (this.#open?.head ?? '\n') + this.text.slice(this.#unsettledStart)
    const offset = this.text.length - source.length
    const nodes = parseMarkdown(source, labelsIn(source, this.#labels))
    if (this.#updateReferences(collectMarks(nodes))) {
      this.#parse()
      return
    }
    const isOpen = isOpenIn(source)
    this.#render = (node, index) => {
      if (index === 0 && this.#open) return this.#open.element(node as List & Table, isOpen)
      return blockElement(node, offset + startOf(node), isOpen)
    }

    this.#tail = this.#settle(nodes, source, offset)
    if (this.#tail.length === 1) this.#settlePieces(this.#tail[0] as RootContent, source, offset)
    this.#tailElements = this.#tail.map(this.#render)
    this.#end = findTrailingText(this.#tail.at(-1), source)
  }

  /** Keeps the blocks that can't change any more, and returns the others. */
  #settle(nodes: RootContent[], source: string, offset: number): RootContent[] {
    const count = countStableBlocks(nodes, source)
    for (const [index, node] of nodes.slice(0, count).entries()) {
      const end = offset + lineStart(source, startOf(nodes[index + 1] as RootContent))
      const key = this.#open?.start ?? offset + startOf(node)
      const element = this.#render(node, index)
      const marks = [...this.#openMarks, ...collectMarks([node])]
      const start = this.#settled.at(-1)?.end ?? 0
      this.#keep({ key, start, end, element, marks, labels: labelsIn(this.text.slice(start, end), this.#labels) })
    }
    return nodes.slice(count)
  }

  #keep(block: SettledBlock) {
    this.#settled.push(block)
    this.#run.add(block.element)
    this.#unsettledStart = block.end
    this.#open = undefined
    this.#openMarks = []
  }

  #settlePieces(block: RootContent, source: string, offset: number) {
    if (block.type === 'code' && isOpenIn(source)(block)) this.#fence = OpenFence.of(block, source, offset)
    if (block.type !== 'list' && block.type !== 'table') return
    const start = offset + startOf(block)
    const open =
      this.#open ?? (block.type === 'list' ? new OpenList(block, start) : new OpenTable(block, start, source))
    const settled = open.settle(block as List & Table, source)
    if (!settled) return
    this.#open = open
    this.#openMarks.push(...collectMarks(settled.pieces))
    this.#unsettledStart = offset + settled.end
  }

  /** Returns whether the code block has ended, so that the text after it has to be parsed. */
  #readFence(fence: OpenFence): boolean {
    const { value, isClosed, end } = fence.read(this.text)
    const element = codeElement({ lang: fence.lang, value }, fence.start, !isClosed)
    this.#tail = []
    this.#tailElements = [element]
    if (end === undefined) return false
    this.#fence = undefined
    this.#keep({ key: fence.start, start: fence.start, end, element, marks: [], labels: NO_LABELS })
    return true
  }

  /** Updates the references. Returns whether the defined labels changed: then brackets have to be parsed again. */
  #updateReferences(tailMarks: Mark[]): boolean {
    const marks = [...this.#settled.flatMap((block) => block.marks), ...this.#openMarks, ...tailMarks]
    if (marks.length === this.#marks.length && marks.every((mark, index) => mark === this.#marks[index])) return false
    this.#marks = marks
    this.#references = resolveMarks(marks)
    const labels = labelsOf(marks)
    if (isSameLabels(labels, this.#labels)) return false

    this.#labels = labels
    this.#settled = this.#settled.map((block, index, blocks) => this.#reparse(block, blocks[index - 1]))
    this.#run = new ElementRun({ isOnPage: true })
    for (const { element } of this.#settled) this.#run.add(element)
    this.#unsettledStart = this.#settled.at(-1)?.end ?? 0
    this.#open = undefined
    this.#openMarks = []
    return true
  }

  /** Parses a block again, together with its neighbours, because they affect the meaning of some of its syntax. */
  #reparse(block: SettledBlock, before: SettledBlock | undefined): SettledBlock {
    const labels = labelsIn(this.text.slice(block.start, block.end), this.#labels)
    if (isSameLabels(labels, block.labels)) return block
    const start = before?.start ?? 0
    const [twoLines = ''] = /^(?:.*\n?){2}/.exec(this.text.slice(block.end)) ?? []
    const source = `\n${this.text.slice(start, block.end)}${twoLines}`
    const nodes = parseMarkdown(source, labelsIn(source, this.#labels))
    const node = nodes.find((one) => start - 1 + startOf(one) === block.key)
    if (!node) return block
    return { ...block, element: blockElement(node, block.key, () => false), marks: collectMarks([node]), labels }
  }
}
