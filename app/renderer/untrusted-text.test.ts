// biome-ignore-all lint/style/noRestrictedImports: tests parsers of all areas
import type { RootContent } from 'mdast'
import { expect, test } from 'vitest'
import { splitPromptSections } from './agent-editor/prompt-preview/prompt-sections'
import { stripMediaTags } from './chat/adapt-history-messages'
import { collapseBlankLines } from './chat/message/collapse-blank-lines'
import { dropRepeatedFileLinkLines } from './chat/message/link-lines'
import { parseInboundContent } from './chat/message/parse-inbound-content'
import { collectTimelineImages } from './chat/timeline-images'
import { readCsv } from './files/preview/csv'
import { isSameOrAncestorPath } from './foundation/files/file-tree'
import { findHiddenCharacters } from './foundation/format/hidden-characters'
import { createTextFilter, isSameText } from './foundation/format/text-search'
import { languageOf } from './foundation/texts/text-languages'
import { buildMessagePreview, classifyMediaPlaceholder, splitGroupContext } from './inbox/conversations/message-texts'
import { calloutPlugin } from './markdown/parser/callout-plugin'
import { countStableBlocks } from './markdown/streaming/stable-blocks'
import { splitSystemMessage } from './operations/conversations/session-texts'
import { duplicateCronDisplayName } from './operations/jobs/duplicate-job'
import { prettyJson } from './operations/traces/detail/pretty-json'
import { validateSkillManifest } from './resources/skills/skill-manifest'

/*
 * Messages, model output and tool results may be crafted to freeze the page of their reader. So each parser gets the
 * beginnings of its own syntax, repeated and never closed. Text before "…" isn't repeated.
 */
test.each<[name: string, read: (text: string) => unknown, marks: string[]]>([
  [
    'messages from a chat platform',
    parseInboundContent,
    [
      '[Forwarded from ',
      '[Forwarded from … at ',
      '[Replying to ',
      '[Replying to a]\n',
      '<file name="a" mime="">',
      '<media:image',
      '[Video received',
      'Coordinates:1',
    ],
  ],
  ['the language of a text', languageOf, ['a', 'ă', 'ngh', 'a\u0301', 'đ ']],
  ['media tags in the chat', stripMediaTags, ['<media:image', '<media:image>']],
  ['lines that link to files', dropRepeatedFileLinkLines, ['](/', '[a](/a)\n', '![', '[![a](/']],
  ['blank lines', collapseBlankLines, ['\n\n\n```…`', '\n\n\n…- ', '\n\n\n> ', '\n\n\n    ']],
  [
    'images of a conversation',
    (content) => collectTimelineImages([{ role: 'user', content, timestamp: 0 }]),
    ['![', '![a](', '![a](b "'],
  ],
  [
    'messages in the inbox',
    (text) => [splitGroupContext(text), buildMessagePreview(text, (key) => key), classifyMediaPlaceholder(text)],
    [
      '[From:',
      '[Chat messages since your last reply',
      '[Chat messages since your last reply - for context]\n',
      '[Your current message]\n',
      '<media:image',
      '<media:image>',
      '</media:image>…<media:video>',
      '[User sent a file:',
      '[User sent a file:…[a',
      '[User sent a file:…[a]',
    ],
  ],
  ['callouts', readCallout, ['[!note]', '[!note]…\t']],
  ['the first line of a block', readFirstLine, ['[^a]:', '[^]:', '1.', '- ', '> ']],
  ['JSON in a trace', (text) => [prettyJson(`{${text}}`), prettyJson(`["${text}]`)], ['"', '\\"', '{"a":', '-1']],
  ['system messages', splitSystemMessage, ['[System Message]', '\r']],
  ['commands that wait for approval', findHiddenCharacters, ['\u202E', '👩\u200D', '🏴\u{E0067}']],
  [
    'searched texts',
    (text) => [createTextFilter('cà phê "')(text), isSameText('ế c', text)],
    ['ca', 'e\u0302', '\u0301', '"'],
  ],
  ['names of jobs', (text) => duplicateCronDisplayName(text, []), ['(copy', '(copy 1']],
  ['paths', (text) => isSameOrAncestorPath('a', text), ['/', 'a…/', '\\']],
  ['prompts', splitPromptSections, ['<a', '<a name="', '<context_file>\n']],
  ['skills', (text) => validateSkillManifest(`---\n${text}\n---`), ['name:', '"', '-']],
  ['tables', readCsv, ['"', ',', '",']],
])('%s: parses 100,000 hostile characters without delay', (_, read, marks) => {
  for (const mark of marks) {
    const [start = '', more = start] = mark.split('…')
    for (const filling of [more, `${more} `, `${more}\n`, ' ', '\n', '\r\n']) {
      const text = `${start}${filling.repeat(100_000 / filling.length)}\u2028x`
      expect(
        shortestTime(() => read(text)),
        JSON.stringify([start, filling]),
      ).toBeLessThan(MAX_DURATION)
    }
  }
})

function readCallout(value: string) {
  const children: RootContent[] = [
    { type: 'blockquote', children: [{ type: 'paragraph', children: [{ type: 'text', value }] }] },
  ]
  calloutPlugin({ type: 'root', children })
}

/** Parses the line after indented code, where the check is most thorough. */
function readFirstLine(line: string) {
  const at = (offset: number) => ({ start: { line: 1, column: 1, offset }, end: { line: 1, column: 1, offset } })
  const code: RootContent = { type: 'code', value: 'a', position: at(0) }
  countStableBlocks([code, { type: 'paragraph', children: [], position: at(7) }], `    a\n\n${line}`)
}

/**
 * In milliseconds. Quadratic parsing takes many seconds, linear parsing a few milliseconds, or hundreds on a busy
 * machine.
 */
const MAX_DURATION = 1500

/** The shortest of several runs, because other processes may slow down a single one. */
function shortestTime(run: () => void): number {
  let shortest = Number.POSITIVE_INFINITY
  for (let count = 0; count < 10 && shortest >= MAX_DURATION; count += 1) {
    const start = performance.now()
    run()
    shortest = Math.min(shortest, performance.now() - start)
  }
  return shortest
}
