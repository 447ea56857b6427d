import { expect, test } from 'vitest'
import { humanizeToolName, toolCallSubtitle } from './tool-call-texts'

test('makes readable tool names', () => {
  expect(humanizeToolName('mcp_shop.list_orders')).toBe('List Orders')
  expect(humanizeToolName('mcp_x.__SEND_MAIL')).toBe('SEND MAIL')
  expect(humanizeToolName('_private')).toBe(' Private')
})

test.each([
  [{ path: 'a\\b\\c/d.md' }, 'c/d.md'],
  [{ path: ' /notes/a.md ' }, '/notes/a.md'],
  [{ path: '  ', command: 'x'.repeat(60) }, `${'x'.repeat(49)}...`],
  [{ command: 'x'.repeat(52) }, 'x'.repeat(52)],
  [{ url: 'https://lotus.example/menu?x=1', name: 'n' }, 'lotus.example/menu'],
  [{ url: 'https://lotus.example/' }, 'lotus.example'],
  [{ url: 'menu page' }, 'menu page'],
  [{ query: 7, prompt: 'Draw a cup' }, 'Draw a cup'],
  [{ other: 'x' }, undefined],
  [undefined, undefined],
])('summarizes a call with %j', (toolArguments, subtitle) => {
  expect(toolCallSubtitle(toolArguments)).toBe(subtitle)
})
