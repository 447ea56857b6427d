import { Fragment, type ReactNode } from 'react'

/**
 * The children of an element that grows while it is streamed. Finished children are put into groups, which React skips
 * because they stay the same, so adding a child takes as long after three thousand children as after three.
 */
export class ElementRun {
  #groups: ReactNode[] = []
  #ungrouped: ReactNode[] = []
  #isOnPage: boolean

  /** With `isOnPage` the groups are also DOM elements, so that the browser can skip them during layout. */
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

  /** Returns all children, followed by `unsettled` ones that may still change. React keeps their elements later on. */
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
