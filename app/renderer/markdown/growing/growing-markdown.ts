import type { List, RootContent, Table } from 'mdast'
import type { ReactNode } from 'react'
import { blockElement, codeElement } from '../blocks/block-element'
import { ElementRun } from '../blocks/element-run'
import { isSameLabels, type Labels, labelsIn, NO_LABELS } from '../parser/labels'
import { parseMarkdown, startOf } from '../parser/parse-markdown'
import { collectMarks, labelsOf, type Mark, NO_REFERENCES, type References, resolveMarks } from '../parser/references'
import { OpenFence } from './open-fence'
import { OpenList } from './open-list'
import { OpenTable } from './open-table'
import { findPlainEnd, type PlainEnd, typeOn } from './plain-end'
import { countSettled, isOpenIn, lineStart } from './settled-blocks'

export interface MarkdownView {
  blocks: ReactNode[]
  references: References
  /** Missing when there is more to read. */
  isWhole?: boolean
  /** Nobody can be reading the text yet, since it hasn't been whole. */
  isBeginning?: boolean
}

/**
 * Reads a text that grows at its end, as an answer does while it arrives. What can't change any more is parsed once
 * and keeps its elements, so a new piece costs the same at the end of an answer as at its start. The result is always
 * that of reading the whole text at once.
 *
 * With `most` it reads no more new letters than that in one go, as long as the page can wait for; calling it again goes
 * on. `turn` does nothing but tell one such call from the next, for those who remember results.
 */
export function readGrowingMarkdown(most = Number.POSITIVE_INFINITY): (text: string, turn?: number) => MarkdownView {
  let growing = new GrowingMarkdown(most)
  return (text) => {
    if (text.startsWith(growing.text) && !UNUSUAL.test(text.slice(growing.text.length))) return growing.read(text)
    const usual = text.replace(/\r\n?/g, '\n').replaceAll('\0', '\uFFFD')
    if (!usual.startsWith(growing.text)) growing = new GrowingMarkdown(most)
    return growing.read(usual)
  }
}

const UNUSUAL = /[\r\0]/

/** A long text that is there at once is read in pieces too: the parser is quicker with ten short texts than a long one. */
const PIECE = 2_048

/** A block that no further text can change, except that labels in its brackets may be defined later. */
interface SettledBlock {
  /** The place of the block in the text, which is also its identity on screen. */
  key: number
  start: number
  end: number
  element: ReactNode
  marks: Mark[]
  labels: Labels
}

class GrowingMarkdown {
  text = ''
  /** Until the parser refuses the text. */
  #isReadable = true
  #most: number
  #hasBeenWhole = false
  #view: MarkdownView = { blocks: [], references: NO_REFERENCES, isWhole: true }

  #settled: SettledBlock[] = []
  #run = new ElementRun({ isOnPage: true })
  /** Where the text begins that may still change its meaning. */
  #from = 0

  /** The block that begins there when it is a long one, which settles piece by piece. */
  #open: OpenList | OpenTable | undefined
  #openMarks: Mark[] = []
  #fence: OpenFence | undefined

  #tail: RootContent[] = []
  #tailElements: ReactNode[] = []
  #draw: (node: RootContent, index: number) => ReactNode = () => null
  #end: PlainEnd | undefined

  /** Everything in the text that refers or is referred to, and the labels among it. */
  #marks: Mark[] = []
  #labels = NO_LABELS
  #references = NO_REFERENCES

  constructor(most: number) {
    this.#most = most
  }

  read(text: string): MarkdownView {
    if (text === this.text) return this.#view
    try {
      if (this.#isReadable) this.#readOn(text)
    } catch {
      this.#isReadable = false
    }
    if (!this.#isReadable) this.#showPlain(text)
    return this.#view
  }

  #readOn(text: string) {
    const goal = Math.min(text.length, this.text.length + this.#most)
    while (this.text.length < goal) {
      const length = this.text.length + Math.max(PIECE, this.text.length - this.#from)
      this.#growTo(text.slice(0, length))
    }
    const blocks = this.#run.with(this.#tailElements)
    const isWhole = this.text === text
    this.#hasBeenWhole ||= isWhole
    this.#view = { blocks, references: this.#references, isWhole, isBeginning: !this.#hasBeenWhole }
  }

  /** A text that the parser refuses or fails at is shown as it was written. */
  #showPlain(text: string) {
    const block = blockElement({ type: 'html', value: text }, 0, () => false)
    this.#view = { blocks: [block], references: NO_REFERENCES, isWhole: true }
    this.text = text
  }

  #growTo(text: string) {
    const added = text.slice(this.text.length)
    this.text = text
    if (this.#end && typeOn(this.#end, added)) this.#redrawEnd()
    else this.#parse()
  }

  #redrawEnd() {
    const index = this.#tail.length - 1
    const last = this.#tail[index]
    if (last) this.#tailElements = this.#tailElements.with(index, this.#draw(last, index))
  }

  #parse() {
    this.#end = undefined
    if (this.#fence && !this.#readFence(this.#fence)) return

    // Joined to a text of its own: a mere part of the whole one would keep every version of it in memory.
    const source = (this.#open?.head ?? '\n') + this.text.slice(this.#from)
    const offset = this.text.length - source.length
    const nodes = parseMarkdown(source, labelsIn(source, this.#labels))
    if (this.#refer(collectMarks(nodes))) {
      this.#parse()
      return
    }
    const isOpen = isOpenIn(source)
    this.#draw = (node, index) => {
      if (index === 0 && this.#open) return this.#open.element(node as List & Table, isOpen)
      return blockElement(node, offset + startOf(node), isOpen)
    }

    this.#tail = this.#settle(nodes, source, offset)
    if (this.#tail.length === 1) this.#settlePieces(this.#tail[0] as RootContent, source, offset)
    this.#tailElements = this.#tail.map(this.#draw)
    this.#end = findPlainEnd(this.#tail.at(-1), source)
  }

  /** Keeps the blocks that are over for good, and returns the others. */
  #settle(nodes: RootContent[], source: string, offset: number): RootContent[] {
    const count = countSettled(nodes, source)
    for (const [index, node] of nodes.slice(0, count).entries()) {
      const end = offset + lineStart(source, startOf(nodes[index + 1] as RootContent))
      const key = this.#open?.start ?? offset + startOf(node)
      const element = this.#draw(node, index)
      const marks = [...this.#openMarks, ...collectMarks([node])]
      const start = this.#settled.at(-1)?.end ?? 0
      this.#keep({ key, start, end, element, marks, labels: labelsIn(this.text.slice(start, end), this.#labels) })
    }
    return nodes.slice(count)
  }

  #keep(block: SettledBlock) {
    this.#settled.push(block)
    this.#run.add(block.element)
    this.#from = block.end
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
    this.#from = offset + settled.end
  }

  /** Tells whether the block is over, so that there is something left to parse. */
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

  /** Notes what refers to what. Tells whether labels came or went: then brackets have another meaning than before. */
  #refer(tailMarks: Mark[]): boolean {
    const marks = [...this.#settled.flatMap((block) => block.marks), ...this.#openMarks, ...tailMarks]
    if (marks.length === this.#marks.length && marks.every((mark, index) => mark === this.#marks[index])) return false
    this.#marks = marks
    this.#references = resolveMarks(marks)
    const labels = labelsOf(marks)
    if (isSameLabels(labels, this.#labels)) return false

    this.#labels = labels
    this.#settled = this.#settled.map((block, index, blocks) => this.#parseAgain(block, blocks[index - 1]))
    this.#run = new ElementRun({ isOnPage: true })
    for (const { element } of this.#settled) this.#run.add(element)
    this.#from = this.#settled.at(-1)?.end ?? 0
    this.#open = undefined
    this.#openMarks = []
    return true
  }

  /** Reads a block with its neighbours: some marks in it depend on them. */
  #parseAgain(block: SettledBlock, before: SettledBlock | undefined): SettledBlock {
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
