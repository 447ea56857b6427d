import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { PROMPT_CACHE_BOUNDARY, type PromptBlock, splitPromptSections } from './prompt-sections'

const BOUNDARY_NOTE = '\n\n---\n\n> **── cache boundary ──** stable above · dynamic below\n\n'

/** A prompt with a frame around each of its sections. The labels are the server's tags, which aren't translated. */
export function PromptSectionsView({ prompt }: { prompt: string }) {
  const blocks = splitPromptSections(prompt.replace(PROMPT_CACHE_BOUNDARY, BOUNDARY_NOTE))
  return (
    <div className="flex flex-col gap-4">
      {blocks.map((block, index) =>
        block.kind === 'markdown' ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a text have no other identity
          <MarkdownRenderer key={index} content={block.content} className="text-base" />
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <Section key={index} {...block} />
        ),
      )}
    </div>
  )
}

function Section({ tag, name, content, closed }: Extract<PromptBlock, { kind: 'wrapper' }>) {
  const label = name ? `${tag}: ${name}` : tag.replaceAll('_', ' ')
  return (
    <section aria-label={label} className="rounded-lg border border-border bg-surface">
      <header className="flex items-center justify-between gap-3 rounded-t-lg border-border border-b bg-muted/60 px-3 py-1.5 font-mono text-muted-foreground text-xs">
        <span className="truncate">{label}</span>
        {!closed && <span className="shrink-0 text-warning">unclosed</span>}
      </header>
      <div className="px-3 py-2.5">
        {content ? (
          <MarkdownRenderer content={content} className="text-base" />
        ) : (
          <p className="text-muted-foreground text-sm italic">(empty)</p>
        )}
      </div>
    </section>
  )
}
