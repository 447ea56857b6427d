import { File, Folder } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import type { MessageMention } from '../chat-message'
import { mentionDisplayLabel, mentionWorkspacePath } from './mention-labels'

interface MentionTextProps {
  text: string
  role: string
  mentions?: MessageMention[]
}

/** A message's text as Markdown or, if it has mentions, as plain text with a chip for each "@name". */
export function MentionText({ text, role, mentions = [] }: MentionTextProps) {
  const isUser = role === 'user'
  if (mentions.length === 0) {
    // Users expect the line breaks that they typed.
    return <MarkdownRenderer content={text} className={cn(isUser && 'markdown-as-typed text-base')} />
  }
  const { parts, unplaced } = placeMentions(text, mentions)
  return (
    <div className={cn('whitespace-pre-wrap break-words', isUser ? 'text-base' : 'text-[0.9375rem] leading-6')}>
      {parts.map((part, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text have no other identity
        <Fragment key={index}>{typeof part === 'string' ? part : <MentionChip mention={part} />}</Fragment>
      ))}
      {unplaced.length > 0 && (
        <div className="mt-2 flex flex-wrap gap-1">
          {unplaced.map((mention) => (
            <MentionChip key={identityOf(mention)} mention={mention} />
          ))}
        </div>
      )}
    </div>
  )
}

type Part = string | MessageMention

/** Replaces the first "@label" of each mention in the text. Also returns the mentions that the text doesn't contain. */
function placeMentions(text: string, mentions: MessageMention[]) {
  let parts: Part[] = [text]
  const unplaced = new Map<string, MessageMention>()
  for (const mention of mentions) {
    const name = `@${mention.label}`
    const index = parts.findIndex((part) => typeof part === 'string' && part.includes(name))
    const part = parts[index]
    if (mention.label && typeof part === 'string') {
      const start = part.indexOf(name)
      parts = parts.toSpliced(index, 1, part.slice(0, start), mention, part.slice(start + name.length))
    } else {
      unplaced.set(identityOf(mention), mention)
    }
  }
  for (const part of parts) if (typeof part !== 'string') unplaced.delete(identityOf(part))
  return { parts: parts.filter((part) => part !== ''), unplaced: [...unplaced.values()] }
}

function identityOf({ source, kind, id }: MessageMention): string {
  return `${source} ${kind} ${id}`
}

function MentionChip({ mention }: { mention: MessageMention }): ReactNode {
  const Icon = mention.kind === 'folder' ? Folder : File
  const path = mentionWorkspacePath(mention)
  const source = mention.source === 'vault' ? 'VAULT' : 'WORKSPACE'
  return (
    <span
      title={path ? `${source} · ${path}` : source}
      className="mx-px inline-flex max-w-full items-center gap-1 rounded-sm border border-brand-border bg-brand-muted px-1.5 align-baseline font-medium text-brand text-sm"
    >
      <Icon aria-hidden className="size-3.5 shrink-0" />
      <span className="truncate">{mentionDisplayLabel(mention) || path || mention.id}</span>
    </span>
  )
}
