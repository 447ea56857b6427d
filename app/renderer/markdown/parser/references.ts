import type { Definition, FootnoteDefinition, FootnoteReference, RootContent } from 'mdast'
import { createContext } from 'react'
import type { Labels } from './labels'

/** Definitions that other parts of the text may refer to, and references to footnotes. */
export type Mark = Definition | FootnoteDefinition | FootnoteReference

interface Footnote {
  definition: FootnoteDefinition
  /** The references to this footnote, in the order of the text. */
  calls: FootnoteReference[]
}

/** The targets of all references in a text. */
export interface References {
  definitions: ReadonlyMap<string, Definition>
  /** In the order of their first reference. */
  footnotes: readonly Footnote[]
}

export const NO_REFERENCES: References = { definitions: new Map(), footnotes: [] }

export const ReferencesContext = createContext(NO_REFERENCES)

/** Collects the marks of some blocks in order. Marks inside a footnote are left out: they only count if it is shown. */
export function collectMarks(nodes: readonly RootContent[], marks: Mark[] = []): Mark[] {
  for (const node of nodes) {
    if (node.type === 'definition' || node.type === 'footnoteDefinition' || node.type === 'footnoteReference') {
      marks.push(node)
    } else if ('children' in node) {
      collectMarks(node.children, marks)
    }
  }
  return marks
}

/** Matches references with their definitions. If a label is defined several times, the first definition counts. */
export function resolveMarks(marks: readonly Mark[]): References {
  const definitions = new Map<string, Definition>()
  const notes = new Map<string, FootnoteDefinition>()
  for (const mark of allDefinitions(marks)) {
    const known: Map<string, Mark> = mark.type === 'definition' ? definitions : notes
    if (!known.has(mark.identifier)) known.set(mark.identifier, mark)
  }

  const footnotes = new Map<string, Footnote>()
  const calls = marks.filter((mark) => mark.type === 'footnoteReference')
  for (const call of calls) {
    const definition = notes.get(call.identifier)
    if (!definition) continue
    const footnote = footnotes.get(call.identifier)
    if (footnote) {
      footnote.calls.push(call)
    } else {
      footnotes.set(call.identifier, { definition, calls: [call] })
      // A footnote may refer to others, which are listed after it.
      calls.push(...collectMarks(definition.children).filter((mark) => mark.type === 'footnoteReference'))
    }
  }
  return { definitions, footnotes: [...footnotes.values()] }
}

export function labelsOf(marks: readonly Mark[]): Labels {
  const links = new Set<string>()
  const notes = new Set<string>()
  for (const mark of allDefinitions(marks)) (mark.type === 'definition' ? links : notes).add(mark.identifier)
  return { links, notes }
}

function allDefinitions(marks: readonly Mark[]): (Definition | FootnoteDefinition)[] {
  return marks.flatMap((mark) => {
    if (mark.type === 'footnoteReference') return []
    return mark.type === 'definition' ? [mark] : [mark, ...allDefinitions(collectMarks(mark.children))]
  })
}
