import { normalizeIdentifier } from 'micromark-util-normalize-identifier'

/** What `[label]` and `[^label]` may refer to, by the identifiers of their definitions. */
export interface Labels {
  links: ReadonlySet<string>
  notes: ReadonlySet<string>
}

export const NO_LABELS: Labels = { links: new Set(), notes: new Set() }

/** Those of the labels that brackets in a text may mean. One too many does no harm. */
export function labelsIn(text: string, labels: Labels): Labels {
  if (labels.links.size + labels.notes.size === 0 || !text.includes('[')) return NO_LABELS
  const words = normalizeIdentifier(text).toLowerCase()
  // A label may run over a line that begins with a mark of quotation: its first word is enough.
  const isMentioned = (label: string) => words.includes(label.split(' ', 1)[0] ?? label)
  return {
    links: new Set([...labels.links].filter(isMentioned)),
    notes: new Set([...labels.notes].filter(isMentioned)),
  }
}

export function isSameLabels(some: Labels, others: Labels): boolean {
  return isSame(some.links, others.links) && isSame(some.notes, others.notes)
}

function isSame(some: ReadonlySet<string>, others: ReadonlySet<string>): boolean {
  return some.size === others.size && [...some].every((label) => others.has(label))
}
