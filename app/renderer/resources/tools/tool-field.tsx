import { ChevronDown } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Choice, ChoiceList, useChoiceList } from '@/foundation/ui/choice-list'
import { cn } from '@/foundation/ui/cn'
import { FIELD_CLASSES } from '@/foundation/ui/input'
import type { BuiltinTool } from './use-builtin-tools'

interface ToolFieldProps
  extends Pick<ComponentProps<'input'>, 'id' | 'placeholder' | 'aria-label' | 'aria-describedby'> {
  /** What stands in the text input. */
  text: string
  onType: (text: string) => void
  suggestions: BuiltinTool[]
  /** The chosen tool, for a field that holds only one: choosing another closes the list. */
  current?: string
  onChoose: (name: string) => void
  /** Keys that the list has no use for, Enter without a marked suggestion among them. */
  onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => void
  onLeave?: () => void
  className?: string
  /** Stands before the text input. */
  children?: ReactNode
}

/** A text input in a frame, with the built-in tools as suggestions under it. */
export function ToolField({
  text,
  onType,
  suggestions,
  current,
  onChoose,
  onKeyDown,
  onLeave,
  className,
  children,
  ...fieldProps
}: ToolFieldProps) {
  const { t } = useTexts('common')
  const frame = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const { isOpen, open, close, handleKey, inputProps, list } = useChoiceList({
    field: frame,
    count: suggestions.length,
    isFilled: suggestions.length > 0,
    current: suggestions.findIndex((tool) => tool.name === current),
    onChoose: (index) => onChoose(suggestions[index]?.name ?? ''),
    staysOpen: current === undefined,
    onLeave,
  })

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a click beside the text only leads into it
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard reaches the input by itself
    <div
      ref={frame}
      // A press on a chip, the arrow or the list leaves the focus in the input.
      onMouseDown={(event) => event.target !== input.current && event.preventDefault()}
      onClick={() => {
        input.current?.focus()
        if (!isOpen) open()
      }}
      className={cn(
        FIELD_CLASSES,
        'flex min-h-control cursor-text flex-wrap items-center gap-1 py-1 pr-1 pl-1.5',
        'has-[input:focus-visible]:border-ring has-[input:focus-visible]:outline-2 has-[input:focus-visible]:outline-ring/35',
        className,
      )}
    >
      {children}
      <input
        {...fieldProps}
        {...inputProps}
        ref={input}
        autoCapitalize="off"
        value={text}
        onChange={({ target }) => {
          onType(target.value)
          open()
        }}
        onKeyDown={(event) => {
          if (handleKey(event)) return
          if (event.key === 'Enter' && current !== undefined) close()
          onKeyDown(event)
        }}
        className="min-w-24 flex-1 bg-transparent px-1 outline-none placeholder:text-muted-foreground"
      />
      <button
        type="button"
        tabIndex={-1}
        aria-label={t('showOptions')}
        onClick={(event) => {
          event.stopPropagation()
          input.current?.focus()
          if (isOpen) close()
          else open()
        }}
        className="flex size-6 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
      >
        <ChevronDown className={cn('size-4 transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <ChoiceList list={list} label={t('builtinTools')}>
          <p aria-hidden className="px-2 pt-1 pb-1.5 text-muted-foreground text-xs">
            {t('builtinTools')}
          </p>
          {suggestions.map((tool, index) => (
            <Choice
              key={tool.name}
              list={list}
              index={index}
              isCurrent={tool.name === current}
              className="justify-between gap-3 aria-selected:bg-brand-muted"
            >
              <span className="truncate">{labelOf(tool)}</span>
              <code className="shrink-0 text-muted-foreground text-xs">{tool.name}</code>
            </Choice>
          ))}
        </ChoiceList>
      )}
    </div>
  )
}

/** The tools whose name or label holds the text, whatever its case. */
export function findTools(tools: BuiltinTool[], text: string): BuiltinTool[] {
  const wanted = text.trim().toLowerCase()
  return tools.filter((tool) => `${tool.name}\n${labelOf(tool)}`.toLowerCase().includes(wanted))
}

function labelOf(tool: BuiltinTool): string {
  return tool.display_name || tool.name
}
