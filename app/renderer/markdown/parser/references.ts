import type { Definition, FootnoteDefinition, FootnoteReference, RootContent } from 'mdast'
import { createContext } from 'react'
import type { Labels } from './labels'

/** Whatever may be referred to from another part of the text, and the footnote marks that refer. */
export type Mark = Definition | FootnoteDefinition | FootnoteReference

interface Footnote {
  definition: FootnoteDefinition
  /** The marks that lead here, in the order of the text. */
  calls: FootnoteReference[]
}

/** What the references of one text lead to. */
export interface References {
  definitions: ReadonlyMap<string, Definition>
  /** In the order in which the text first mentions them. */
  footnotes: readonly Footnote[]
}

export const NO_REFERENCES: References = { definitions: new Map(), footnotes: [] }

export const ReferencesContext = createContext(NO_REFERENCES)

/** The marks of some blocks, in order. Marks inside a footnote count only once the footnote itself is shown. */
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

/** The first definition of a label holds. */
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
      // A footnote may mention others: they follow it.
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
