import { normalizeIdentifier } from 'micromark-util-normalize-identifier'

/** The labels that `[label]` and `[^label]` may refer to, as normalized identifiers. */
export interface Labels {
  links: ReadonlySet<string>
  notes: ReadonlySet<string>
}

export const NO_LABELS: Labels = { links: new Set(), notes: new Set() }

/** The labels that a text may refer to. A false positive only causes a needless re-parse. */
export function labelsIn(text: string, labels: Labels): Labels {
  if (labels.links.size + labels.notes.size === 0 || !text.includes('[')) return NO_LABELS
  const words = normalizeIdentifier(text).toLowerCase()
  // In a quote, `>` may interrupt a label at a line break, so only its first word is compared.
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
