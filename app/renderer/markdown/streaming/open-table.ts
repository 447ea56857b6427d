import type { Table, TableRow } from 'mdast'
import type { ReactNode } from 'react'
import { rowElements, tableElement } from '../blocks/block-element'
import { ElementRun } from '../blocks/element-run'
import { endOf, startOf } from '../parser/parse-markdown'

/** A table at the end of the text. Each row is kept once its line is complete. */
export class OpenTable {
  /** The table's first two lines. Without them the remaining rows wouldn't be parsed as a table. */
  readonly head: string
  readonly start: number
  #count = 0
  #run = new ElementRun()

  constructor(table: Table, start: number, source: string) {
    this.start = start
    const headEnd = source.indexOf('\n', source.indexOf('\n', startOf(table)) + 1)
    this.head = `\n${source.slice(startOf(table), headEnd + 1)}`
  }

  settle(table: Table, source: string): { pieces: TableRow[]; end: number } | undefined {
    const last = table.children.findLastIndex((row) => source.indexOf('\n', endOf(row)) >= 0)
    const row = table.children[last]
    if (last < 1 || !row) return undefined
    const items = table.children.splice(1, last)
    for (const element of rowElements(items, table.align, this.#count)) this.#run.add(element)
    this.#count += items.length
    return { pieces: items, end: source.indexOf('\n', endOf(row)) + 1 }
  }

  element(rest: Table): ReactNode {
    return tableElement(rest, this.start, this.#run.with(rowElements(rest.children.slice(1), rest.align, this.#count)))
  }
}
