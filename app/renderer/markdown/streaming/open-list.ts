import type { List, ListItem } from 'mdast'
import type { ReactNode } from 'react'
import { type IsOpen, isLooseList, itemElements, listElement } from '../blocks/block-element'
import { ElementRun } from '../blocks/element-run'
import { startOf } from '../parser/parse-markdown'
import { countStableBlocks, lineStart } from './stable-blocks'

/** A list at the end of the text. Items that can't change any more are kept. */
export class OpenList {
  /** The remaining items can be parsed as a list of their own. */
  readonly head = '\n'
  readonly start: number
  #first: List
  #items: ListItem[] = []
  #hasBlankLines = false
  #run = new ElementRun()
  #isRunLoose = false

  constructor(list: List, start: number) {
    this.#first = list
    this.start = start
  }

  /** Keeps the items that can't change any more. `end` is the offset of the remaining ones. */
  settle(list: List, source: string): { pieces: ListItem[]; end: number } | undefined {
    const count = countStableBlocks(list.children, source)
    const next = list.children[count]
    if (count === 0 || !next) return undefined
    const items = list.children.splice(0, count)
    for (const [index, item] of items.entries()) {
      const after = items[index + 1] ?? next
      const gap = (after.position?.start.line ?? 0) - (item.position?.end.line ?? 0)
      this.#hasBlankLines ||= Boolean(item.spread) || gap > 1
    }
    this.#add(items)
    return { pieces: items, end: lineStart(source, startOf(next)) }
  }

  element(rest: List, isOpen: IsOpen): ReactNode {
    const isLoose = this.#hasBlankLines || isLooseList(rest)
    if (isLoose !== this.#isRunLoose) {
      this.#isRunLoose = isLoose
      const items = this.#items
      this.#items = []
      this.#run = new ElementRun()
      this.#add(items)
    }
    return listElement(this.#first, this.start, this.#run.with(itemElements(rest, isLoose, this.#items.length, isOpen)))
  }

  #add(items: ListItem[]) {
    const elements = itemElements(
      { ...this.#first, children: items },
      this.#isRunLoose,
      this.#items.length,
      () => false,
    )
    for (const element of elements) this.#run.add(element)
    this.#items.push(...items)
  }
}
