import { type Ref, useId, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Label } from '@/foundation/ui/label'
import { HighlightedCode } from '@/markdown/code-highlighter'

interface HookScriptEditorProps {
  ref?: Ref<HTMLTextAreaElement>
  value: string
  onChange?: (text: string) => void
  error?: string
  readOnly?: boolean
  minLines?: number
}

const TEXT = 'whitespace-pre p-3 font-mono text-sm leading-[1.5] [tab-size:2]'
const EXAMPLE = "function handle(event) {\n  return { decision: 'allow' };\n}"

/** A code field: a transparent textarea over a highlighted copy of its text. The script isn't executed here. */
export function HookScriptEditor({ ref, value, onChange, error, readOnly, minLines = 12 }: HookScriptEditorProps) {
  const { t } = useTexts('hooks')
  const id = useId()
  const copy = useRef<HTMLPreElement>(null)
  const position = error && parseScriptErrorPosition(error)

  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <Label htmlFor={id}>{t('form.scriptSource')}</Label>
      <div
        className={cn(
          'overflow-hidden rounded-md border focus-within:outline-2 focus-within:outline-ring/35',
          error ? 'border-danger' : 'border-input',
        )}
      >
        {/* Dark in both themes. The height is that of the lines plus the padding. */}
        <div
          className="dark relative overflow-hidden bg-surface text-foreground"
          style={{ height: `calc(${minLines} * 1.5 * var(--text-sm) + 1.5rem)` }}
        >
          {/* No italics: some Vietnamese letters would come from a wider font than in the textarea. */}
          <pre ref={copy} aria-hidden className={cn(TEXT, '**:not-italic! absolute top-0 left-0')}>
            <HighlightedCode code={value && !value.endsWith('\n') ? `${value}\n` : value} language="javascript" />
          </pre>
          <textarea
            ref={ref}
            id={id}
            value={value}
            onChange={({ target }) => !readOnly && onChange?.(target.value)}
            onScroll={({ currentTarget: { scrollLeft, scrollTop } }) => {
              // Translated instead of scrolled: the copy has no scroll bars, so its scroll range would be smaller.
              if (copy.current) copy.current.style.translate = `${-scrollLeft}px ${-scrollTop}px`
            }}
            readOnly={readOnly}
            placeholder={EXAMPLE}
            spellCheck={false}
            autoCorrect="off"
            autoCapitalize="off"
            autoComplete="off"
            aria-invalid={error ? true : undefined}
            aria-describedby={`${id}-note`}
            className={cn(
              TEXT,
              'absolute inset-0 size-full resize-none overflow-auto bg-transparent text-transparent caret-foreground outline-none placeholder:text-muted-foreground',
            )}
          />
        </div>
      </div>
      <p
        id={`${id}-note`}
        data-error={error ? '' : undefined}
        className={cn('text-xs', error ? 'text-danger' : 'text-muted-foreground')}
      >
        {position ? t('form.compileError', position) : (error ?? t('form.scriptSchemaHelp'))}
      </p>
    </div>
  )
}

/** Reads the position from a script engine's error message, such as "Line 3:14". */
function parseScriptErrorPosition(error: string): { line: number; col: number } | undefined {
  const found = /Line (\d+):(\d+)/.exec(error)
  return found ? { line: Number(found[1]), col: Number(found[2]) } : undefined
}
