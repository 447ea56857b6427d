import { Fragment, type ReactNode } from 'react'

/**
 * The children of one growing element. Those that won't change any more lie in groups that React passes over at a
 * glance, so adding one more costs the same after three children and after three thousand.
 */
export class ElementRun {
  #groups: ReactNode[] = []
  #ungrouped: ReactNode[] = []

  add(element: ReactNode) {
    this.#ungrouped.push(element)
    if (this.#ungrouped.length === GROUP) {
      this.#groups.push(group(this.#groups.length, this.#ungrouped))
      this.#ungrouped = []
    }
  }

  /** All of them, and after them `unsettled` ones, which keep their place on screen once they are added. */
  with(unsettled: ReactNode[]): ReactNode[] {
    const groups = this.#groups.slice()
    const rest = [...this.#ungrouped, ...unsettled]
    for (let start = 0; start < rest.length; start += GROUP) {
      groups.push(group(groups.length, rest.slice(start, start + GROUP)))
    }
    return groups
  }
}

const GROUP = 32

function group(index: number, elements: ReactNode[]): ReactNode {
  return <Fragment key={index}>{elements}</Fragment>
}
