import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'
import { blockElement } from '../blocks/block-element'
import { ElementRun } from '../blocks/element-run'
import { Footnotes } from '../blocks/footnotes'
import { parseMarkdown } from '../parser/parse-markdown'
import { collectMarks, ReferencesContext, resolveMarks } from '../parser/references'
import { isOpenIn } from './stable-blocks'
import { createStreamingParser, type MarkdownView } from './streaming-markdown'

const DOCUMENTS = {
  prose: `# Title\n\nA *first* paragraph with **bold** words, \`code\` and [a link](https://example.com/a_b).\nSecond line www.example.com. And more.\n\nSetext\n===\n\nhello world\n---\n\n***\n\nLast one, 12. done! a@b.co or not.`,
  lists: `Intro:\n- one\n- two\n  continued\n\n  paragraph\n- three\n   - nested\n     - deeper **x**\n\n- four\n* other list\n\n1. first\n2. second\n\n   \`\`\`js\n   let a = 1\n   \`\`\`\n3) third\n\n- [ ] open task\n- [x] done task\n\n- - -\n\n* a\n\n\n* b\n* * *\nend`,
  table: `para\n| a | b |\n|---|:-:|\n| 1 | 2 |\n| *x* | \`|\` |\nlazy row\n\nafter\n\n| only |\n| --- |`,
  fences: `before\n\`\`\`js\nconst a = '\`\`'\n\n\`\`\` not closed\n\`\`\`\nafter\n\n~~~\n\`\`\`\n~~~~\n\n\`\`\`\`md\n\`\`\`\n\`\`\`\`\n\n\`\`\`mermaid\nflowchart LR\n A --> B\n\`\`\`\n\n    indented\n\n    code\n\n\`\`\`ts\nopen end\n`,
  indented: `10. ten\n11. eleven\n\n    code\n    more\n- \n\n    again\n\n10. ten\n\n- <!-- a\n[x]\n\n[x]: /x`,
  references: `See [the guide], [this][guide two] and ![pic][p].\n\n- [the guide] again\n- last\n\n[the guide]: https://example.com/guide\n"A title"\n[guide two]: <https://example.com/2> 'multi\nline'\n\nMore [The Guide].\n\n> [p]: /v1/files/a.png\n\nend [p]`,
  footnotes: `One[^1], two[^b] and one again[^1].\n\n[^b]: Second note\n    with[^c] more\n\n    and a paragraph\n\n[^1]: First *note*\n\nText after[^c].\n\n[^c]: Third`,
  html: `<div>\n<script>alert(1)</script>\n\n</div>\n\ntext <b onclick="x()">bold</b> <!-- comment\nstill --> end\n\n<!-- open\n\ncomment -->\n\ndone`,
  maths: `Costs $5 and $10, but $x + y$ is $\\frac{1}{2}$.\n\n$$\n\\sum_{i=1}^n i\n$$\n\n$$a^2$$\n\nand $$b$$ inline\n\n$$\nopen`,
  extensions: `> [!WARNING] Careful\n> body **text**\n> more\n\n> [!tip]\n> words here\n\n> [!other] no\n\nA [[Note name]] and [[a|b]] there.\n\n> quote\nlazy\n> > nested\n\n[file](./report.pdf) ![image](./a.png)`,
}

test.each(Object.entries(DOCUMENTS))('renders %s at every length like a text that is parsed at once', (_, text) => {
  for (const step of [1, 3, 7]) {
    const parse = createStreamingParser()
    for (let length = 1; length <= text.length; length += step) {
      const part = text.slice(0, length)
      expect(toHtml(parse(part)), JSON.stringify(part.slice(-60))).toBe(toHtml(parseAtOnce(part)))
    }
  }
})

const PIECES =
  '\n|\n|\n\n|\n\n|- |* |1. |2) |   |    |> |# |```|```js\n|~~~|`|*|**|_|~~|[|](x)|]|[foo]|[foo]: /u|[^1]|[^1]: |www.|http://a.b/c|a@b.c|:|\t|---|===|$|$$|<div>|</div>|<b>|<!--|-->|&amp;|\\|[[n]]|[!note] |- [x] |!|"|(|)|12|5|word|two words|b |x.|.'
    .split('|')
    .concat('|', '| a | b |', '|---|---|')

test('renders any mixture of Markdown syntax like a text that is parsed at once', () => {
  // A seeded generator, so that each run tests the same mixtures.
  let seed = 1
  const random = (below: number) => {
    seed = (seed * 1_103_515_245 + 12_345) % 2 ** 31
    return Math.floor((seed / 2 ** 31) * below)
  }
  for (let mixture = 0; mixture < 150; mixture += 1) {
    const text = Array.from({ length: 4 + random(24) }, () => PIECES[random(PIECES.length)]).join('')
    const parse = createStreamingParser()
    for (let length = 1 + random(5); length < text.length + 5; length += 1 + random(5)) {
      const part = text.slice(0, length)
      expect(toHtml(parse(part)), JSON.stringify(part)).toBe(toHtml(parseAtOnce(part)))
    }
  }
})

test.each([
  '>',
  '- ',
  '1. ',
  '*',
  '[',
  ']',
  '*a ',
  'a_ b_ ',
  '[a](',
  '![](',
  '<?',
  '~a~~b',
  'a\n=\n',
  '[[a]',
  '| a\n',
  'www._',
])(
  'renders 50,000 characters of %j without blocking',
  (mark) => {
    const text = `${mark.repeat(Math.ceil(25_000 / mark.length))}x${mark.repeat(Math.ceil(25_000 / mark.length))}`
    expect(toHtml(createStreamingParser()(text))).toContain('x')
  },
  20_000,
)

test('renders a URL followed by 50,000 full stops without blocking', () => {
  expect(toHtml(createStreamingParser()(`http://a.b/${'.'.repeat(50_000)}x`))).toContain('x')
}, 20_000)

/** Parses the complete text at once, as the reference result. */
function parseAtOnce(text: string): MarkdownView {
  const nodes = parseMarkdown(text)
  const isOpen = isOpenIn(text)
  return {
    blocks: new ElementRun({ isOnPage: true }).with(nodes.map((node, index) => blockElement(node, index, isOpen))),
    references: resolveMarks(collectMarks(nodes)),
  }
}

function toHtml({ blocks, references }: MarkdownView): string {
  return renderToStaticMarkup(
    <ReferencesContext value={references}>
      {blocks}
      <Footnotes />
    </ReferencesContext>,
  )
}
