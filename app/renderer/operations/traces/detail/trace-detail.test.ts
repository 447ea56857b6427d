import { expect, test } from 'vitest'
import { prettyJson } from './pretty-json'
import { buildSpanTree, pathToSpan, type SpanNode, visibleSpans } from './span-tree'

/** Builds a tree from links in the form "child<parent". */
const tree = (...links: string[]) =>
  buildSpanTree(links.map((link) => link.split('<')).map(([id = '', parent_span_id]) => ({ id, parent_span_id })))
const format = (nodes: SpanNode[]): string =>
  nodes.map(({ span, children }) => span.id + (children.length ? `(${format(children)})` : '')).join(' ')

test.each([
  ['a child before its parent', ['b<a', 'a', 'c<a'], 'a(b c)'],
  ['a missing parent', ['a', 'x<gone', 'b<a'], 'a(b) x'],
  ['a cycle', ['a<c', 'b<a', 'c<b', 'd'], 'c(a(b)) d'],
  ['a step that is its own parent', ['a<a', 'b<a'], 'a(b)'],
])('keeps all steps of %s', (_, links, expected) => {
  expect(format(tree(...links))).toBe(expected)
})

test('expands the top level by default, and finds the path to a step', () => {
  const nodes = tree('a', 'b<a', 'c<b', 'd<c', 'e')
  const shown = (expanded: Record<string, boolean>) => visibleSpans(nodes, expanded).map(({ node }) => node.span.id)
  expect(shown({})).toEqual(['a', 'b', 'e'])
  expect(shown({ a: false })).toEqual(['a', 'e'])
  expect(pathToSpan(nodes, 'd')).toEqual(['a', 'b', 'c', 'd'])
  expect(pathToSpan(nodes, 'gone')).toEqual([])
})

test.each([
  [' {"a":[1]} ', '{\n  "a": [\n    1\n  ]\n}', true],
  [
    '{"chat":-1002233445566778899,"to":"1002233445566778899"}',
    '{\n  "chat": -1002233445566778899,\n  "to": "1002233445566778899"\n}',
    true,
  ],
  ['[0.30000000000000004]', '[\n  0.30000000000000004\n]', true],
  ['[1, 2', '[1, 2', false],
  ['{not json}', '{not json}', false],
  ['{"a":1}]', '{"a":1}]', false],
  [' 42 ', ' 42 ', false],
])('formats %j as %j', (text, shown, isJson) => {
  expect(prettyJson(text)).toEqual({ text: shown, isJson })
})
