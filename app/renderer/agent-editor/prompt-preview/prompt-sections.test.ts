import { expect, test } from 'vitest'
import { type PromptBlock, splitPromptSections } from './prompt-sections'

const text = (content: string): PromptBlock => ({ kind: 'markdown', content })
const section = (tag: string, content: string, more: object = {}): PromptBlock => ({
  kind: 'wrapper',
  tag,
  content,
  closed: true,
  ...more,
})

test.each<[string, string, PromptBlock[]]>([
  [
    'sections and the text around them',
    '# Linh\n\n<context_file name="SOUL.md">  \nKind.\n\nBrief.\n</context_file>\n\nBye',
    [text('# Linh'), section('context_file', 'Kind.\n\nBrief.', { name: 'SOUL.md' }), text('Bye')],
  ],
  [
    'a section without a closing tag',
    '<internal_config>\na\n<available_skills>\nb',
    [section('internal_config', 'a\n<available_skills>\nb', { closed: false })],
  ],
  [
    'other tags inside a section',
    '<extra_context>\n<system_context>\nx\n</system_context>\n</extra_context>\n</system_context>',
    [section('extra_context', '<system_context>\nx\n</system_context>'), text('</system_context>')],
  ],
  [
    'tags inside code',
    '```\n<system_context>\n```\n<team_guidelines>\n  ```\n</team_guidelines>\n  ```\nz\n</team_guidelines>',
    [text('```\n<system_context>\n```'), section('team_guidelines', '```\n</team_guidelines>\n  ```\nz')],
  ],
  [
    'lines that only look like tags',
    ' <system_context>\n<unknown_tag>\n<context_file path="a">\n<context_file name="">',
    [text('<system_context>\n<unknown_tag>\n<context_file path="a">\n<context_file name="">')],
  ],
  ['a section of blank lines', '<system_context>\n \n\n</system_context>', [section('system_context', '')]],
  ['an empty prompt', '', []],
])('splits %s', (_case, prompt, blocks) => {
  expect(splitPromptSections(prompt)).toEqual(blocks)
})
