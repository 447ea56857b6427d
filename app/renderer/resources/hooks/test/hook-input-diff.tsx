import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { HighlightedCode } from '@/markdown/code-highlighter'
import { diffLinesByIndex } from './diff-lines'

/** The input of a tool before and after a hook changed it, line by line. */
export function HookInputDiff({ before, after }: { before: unknown; after: unknown }) {
  const { t } = useTexts('hooks')
  const left = JSON.stringify(before, null, 2)
  const right = JSON.stringify(after, null, 2)
  if (left === right) {
    return (
      <p className="rounded-md border border-border bg-muted px-3 py-2 text-muted-foreground text-sm">
        {t('test.updatedInput')} — {t('test.noChanges')}
      </p>
    )
  }
  const pairs = diffLinesByIndex(left, right)
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <p className="font-medium text-muted-foreground text-xs">{t('test.updatedInput')}</p>
      <div className="grid grid-cols-2 gap-2">
        <Column
          title={t('test.before')}
          lines={pairs.map((pair) => ({ text: pair.before, changed: pair.changed }))}
          tint="bg-danger-muted"
        />
        <Column
          title={t('test.after')}
          lines={pairs.map((pair) => ({ text: pair.after, changed: pair.changed }))}
          tint="bg-success-muted"
        />
      </div>
    </div>
  )
}

function Column({ title, lines, tint }: { title: string; lines: { text: string; changed: boolean }[]; tint: string }) {
  return (
    <div className="min-w-0">
      <p className="mb-1 text-muted-foreground text-xs">{title}</p>
      <pre
        // biome-ignore lint/a11y/noNoninteractiveTabindex: focusable, so that the keyboard can scroll long lines
        tabIndex={0}
        className="overflow-x-auto rounded-md border border-border bg-surface py-1.5 font-mono text-xs leading-5"
      >
        <code className="block w-fit min-w-full">
          {lines.map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines are compared by their position
            <span key={index} className={cn('block px-2.5', line.changed && tint)}>
              {line.text ? <HighlightedCode code={line.text} language="json" /> : '\u00a0'}
            </span>
          ))}
        </code>
      </pre>
    </div>
  )
}
