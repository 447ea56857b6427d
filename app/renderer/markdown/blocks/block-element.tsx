import type {
  Code,
  Image,
  List,
  ListItem,
  Nodes,
  Paragraph,
  PhrasingContent,
  RootContent,
  Table,
  TableRow,
} from 'mdast'
import type { InlineMath, Math as MathBlock } from 'mdast-util-math'
import { Fragment, type Key, type ReactNode } from 'react'
import { endOf, startOf } from '../parser/parse-markdown'
import { CalloutBlock } from './callout-block'
import { CodeBlock } from './code-block'
import { DiagramBlock } from './diagram-block'
import { ElementRun } from './element-run'
import { FootnoteCall } from './footnote-call'
import { Formula } from './formula'
import { MarkdownImage } from './markdown-image'
import { MarkdownLink } from './markdown-link'
import { ReferencedImage, ReferencedLink } from './referenced'
import { WikilinkChip } from './wikilink-chip'

/** Whether a code block or formula may be incomplete, because its end hasn't arrived yet. */
export type IsOpen = (node: Code | MathBlock) => boolean

/** Renders a block of a parsed text. Only elements from this file reach the page: HTML in the text is shown as text. */
export function blockElement(node: RootContent, key: Key, isOpen: IsOpen): ReactNode {
  const blocks = (parent: { children: RootContent[] }) =>
    parent.children.map((child, index) => blockElement(child, index, isOpen))

  switch (node.type) {
    case 'paragraph':
      return paragraph(node, key)
    case 'heading': {
      const Heading = `h${node.depth}` as const
      return <Heading key={key}>{inline(node)}</Heading>
    }
    case 'code':
      return codeElement(node, key, isOpen(node))
    case 'math':
      return <Formula key={key} tex={node.value} isBlock isOpen={isOpen(node)} />
    case 'list':
      return listElement(node, key, new ElementRun().with(itemElements(node, isLooseList(node), 0, isOpen)))
    case 'table':
      return tableElement(node, key, new ElementRun().with(rowElements(node.children.slice(1), node.align, 0)))
    case 'blockquote':
      return <blockquote key={key}>{blocks(node)}</blockquote>
    case 'callout':
      return (
        <CalloutBlock key={key} calloutType={node.calloutType} calloutTitle={node.calloutTitle}>
          {blocks(node)}
        </CalloutBlock>
      )
    case 'thematicBreak':
      return <hr key={key} />
    case 'html':
      return (
        <p key={key} className="whitespace-pre-wrap">
          {node.value.trimEnd()}
        </p>
      )
    // Definitions are shown where the text refers to them.
    case 'definition':
    case 'footnoteDefinition':
      return null
    default:
      return inlineElement(node as PhrasingContent, key)
  }
}

function paragraph(node: Paragraph, key: Key): ReactNode {
  const [only] = node.children
  if (node.children.length === 1 && only?.type === 'inlineMath' && hasDoubleDollars(only)) {
    return <Formula key={key} tex={only.value} isBlock />
  }
  return <p key={key}>{inline(node)}</p>
}

export function codeElement({ lang, value }: Pick<Code, 'lang' | 'value'>, key: Key, isOpen: boolean): ReactNode {
  if (lang === 'math') return <Formula key={key} tex={value} isBlock isOpen={isOpen} />
  if (lang === 'mermaid') return <DiagramBlock key={key} code={value} isOpen={isOpen} />
  return <CodeBlock key={key} code={value} language={lang ?? undefined} isOpen={isOpen} />
}

export function listElement(list: List, key: Key, items: ReactNode[]): ReactNode {
  if (!list.ordered) return <ul key={key}>{items}</ul>
  return (
    <ol key={key} start={list.start ?? 1}>
      {items}
    </ol>
  )
}

/** Whether a list has blank lines. Items of such a "loose" list keep their `<p>` elements. */
export function isLooseList(list: List): boolean {
  return Boolean(list.spread) || list.children.some((item) => item.spread)
}

export function itemElements(list: List, isLoose: boolean, firstKey: number, isOpen: IsOpen): ReactNode[] {
  return list.children.map((item, index) => itemElement(item, firstKey + index, isLoose, isOpen))
}

function itemElement(item: ListItem, key: Key, isLoose: boolean, isOpen: IsOpen): ReactNode {
  const children = item.children.map((child, index) =>
    child.type === 'paragraph' && !isLoose ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of an item have no other identity
      <Fragment key={index}>{inline(child)}</Fragment>
    ) : (
      blockElement(child, index, isOpen)
    ),
  )
  if (typeof item.checked !== 'boolean') return <li key={key}>{children}</li>
  return (
    <li key={key} className="md-task">
      <input type="checkbox" disabled checked={item.checked} aria-label={plainText(item.children[0])} />
      <div>{children}</div>
    </li>
  )
}

export function tableElement(table: Table, key: Key, rows: ReactNode[]): ReactNode {
  const [head] = table.children
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: makes a wide table scrollable by keyboard
    <div key={key} className="md-table" tabIndex={0}>
      <table>
        <thead>{head && rowElement(head, table.align, 'head', 'th')}</thead>
        {rows.length > 0 && <tbody>{rows}</tbody>}
      </table>
    </div>
  )
}

export function rowElements(rows: TableRow[], align: Table['align'], firstKey: number): ReactNode[] {
  return rows.map((row, index) => rowElement(row, align, firstKey + index, 'td'))
}

function rowElement({ children }: TableRow, align: Table['align'], key: Key, Cell: 'th' | 'td'): ReactNode {
  const columns = align ?? children.map(() => null)
  // Short rows get empty cells, unless a small text would create a million of them.
  const count = columns.length > 100 ? children.length : columns.length
  return (
    <tr key={key}>
      {columns.slice(0, count).map((side, index) => {
        const cell = children[index]
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: columns have no other identity
          <Cell key={index} className={side ?? undefined}>
            {cell && inline(cell)}
          </Cell>
        )
      })}
    </tr>
  )
}

function inline(parent: { children: PhrasingContent[] }): ReactNode[] {
  return parent.children.map((node, index) => inlineElement(node, index))
}

function inlineElement(node: PhrasingContent, key: Key): ReactNode {
  switch (node.type) {
    case 'text':
    case 'html':
      return node.value
    case 'emphasis':
      return <em key={key}>{inline(node)}</em>
    case 'strong':
      return <strong key={key}>{inline(node)}</strong>
    case 'delete':
      return <del key={key}>{inline(node)}</del>
    case 'break':
      return <br key={key} />
    case 'inlineCode':
      return <code key={key}>{node.value}</code>
    case 'inlineMath':
      return <Formula key={key} tex={node.value} />
    case 'link':
      return (
        <MarkdownLink key={key} url={node.url} title={node.title} name={onlyText(node)}>
          {linkContent(node)}
        </MarkdownLink>
      )
    case 'image':
      return <MarkdownImage key={key} {...imageProps(node)} />
    case 'linkReference':
      return (
        <ReferencedLink key={key} identifier={node.identifier} name={onlyText(node)}>
          {linkContent(node)}
        </ReferencedLink>
      )
    case 'imageReference':
      return <ReferencedImage key={key} identifier={node.identifier} alt={node.alt} />
    case 'footnoteReference':
      return <FootnoteCall key={key} call={node} />
    case 'wikilink':
      return <WikilinkChip key={key} target={node.target} />
  }
}

/** Images inside links have no controls of their own. */
function linkContent({ children }: { children: PhrasingContent[] }): ReactNode[] {
  return children.map((node, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a link have no other identity
    node.type === 'image' ? <MarkdownImage key={index} {...imageProps(node)} isInLink /> : inlineElement(node, index),
  )
}

function imageProps({ url, alt, title }: Image) {
  return { source: url, alt, title }
}

function hasDoubleDollars(node: InlineMath): boolean {
  return endOf(node) - startOf(node) - node.value.length >= 4
}

/** The text of a link without any markup. It serves as the file name if the link leads to a file. */
function onlyText({ children }: { children: PhrasingContent[] }): string | undefined {
  const [only] = children
  return children.length === 1 && only?.type === 'text' ? only.value : undefined
}

function plainText(node: Nodes | undefined): string {
  if (!node) return ''
  if ('children' in node) return node.children.map(plainText).join('')
  return 'value' in node ? node.value : ''
}
