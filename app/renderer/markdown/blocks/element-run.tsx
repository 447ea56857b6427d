import { Fragment, type ReactNode } from 'react'

/**
 * The children of one growing element. Those that won't change any more lie in groups that React passes over at a
 * glance, so adding one more costs the same after three children and after three thousand.
 */
export class ElementRun {
  #groups: ReactNode[] = []
  #ungrouped: ReactNode[] = []
  #isOnPage: boolean

  /** With `isOnPage` the groups are elements of the page too, and the browser can pass over them as well. */
  constructor({ isOnPage = false } = {}) {
    this.#isOnPage = isOnPage
  }

  add(element: ReactNode) {
    this.#ungrouped.push(element)
    if (this.#ungrouped.length === GROUP) {
      this.#groups.push(this.#group(this.#groups.length, this.#ungrouped))
      this.#ungrouped = []
    }
  }

  /** All of them, and after them `unsettled` ones, which keep their place on screen once they are added. */
  with(unsettled: ReactNode[]): ReactNode[] {
    const groups = this.#groups.slice()
    const rest = [...this.#ungrouped, ...unsettled]
    for (let start = 0; start < rest.length; start += GROUP) {
      groups.push(this.#group(groups.length, rest.slice(start, start + GROUP)))
    }
    return groups
  }

  #group(index: number, elements: ReactNode[]): ReactNode {
    if (!this.#isOnPage) return <Fragment key={index}>{elements}</Fragment>
    return (
      <div key={index} className="md-group">
        {elements}
      </div>
    )
  }
}

const GROUP = 16
