import type { ReactNode } from 'react'
import { CopyButton } from '@/foundation/ui/copy-button'

interface PreviewFrameProps {
  label: string
  /** The text to copy. */
  content: string
  children: ReactNode
}

/** A frame around a text, with a label and a copy button above it. */
export function PreviewFrame({ label, content, children }: PreviewFrameProps) {
  return (
    <div className="group flex max-h-full min-h-0 flex-col overflow-hidden rounded-lg border border-border bg-surface">
      <div className="flex h-9 shrink-0 items-center justify-between border-border border-b bg-background pr-1 pl-3 text-muted-foreground text-xs">
        {label}
        <CopyButton
          value={content}
          className="size-7 opacity-0 focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:size-9 pointer-coarse:opacity-100"
        />
      </div>
      {children}
    </div>
  )
}
