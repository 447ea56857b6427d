import { ChevronDown } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useId, useRef, useState } from 'react'
import { useFieldVisit } from '@/foundation/hooks/use-field-visit'
import { usePortalDropdownClose } from '@/foundation/hooks/use-portal-dropdown-close'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { FloatingList } from '@/foundation/ui/combobox'
import { FIELD_CLASSES } from '@/foundation/ui/input'
import { LAYER_ITEM } from '@/foundation/ui/layer'
import type { BuiltinTool } from '../use-builtin-tools'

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
  ...inputProps
}: ToolFieldProps) {
  const { t } = useTexts('common')
  const listId = useId()
  const frame = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const [wanted, setWanted] = useState(false)
  const [marked, setMarked] = useState(-1)
  const open = wanted && suggestions.length > 0

  function show(next: boolean) {
    setWanted(next)
    setMarked(-1)
  }

  function choose(tool: BuiltinTool) {
    onChoose(tool.name)
    show(current === undefined)
  }

  function handleKey(event: KeyboardEvent<HTMLInputElement>) {
    // While an input method composes a letter, its keys are none of ours.
    if (event.nativeEvent.isComposing) return
    const tool = open ? suggestions[marked] : undefined
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      if (!open) return show(true)
      const last = suggestions.length - 1
      const index = event.key === 'ArrowDown' ? (marked < last ? marked + 1 : 0) : marked > 0 ? marked - 1 : last
      setMarked(index)
      list.current?.querySelectorAll('[role=option]')[index]?.scrollIntoView({ block: 'nearest' })
    } else if (event.key === 'Enter' && tool) {
      event.preventDefault()
      choose(tool)
    } else {
      // The dialog around the field stays open when Escape closes the list.
      if (event.key === 'Escape' && open) event.stopPropagation()
      if (event.key === 'Escape' || (event.key === 'Enter' && current !== undefined)) show(false)
      onKeyDown(event)
    }
  }

  const visit = useFieldVisit(
    () => show(true),
    () => {
      show(false)
      onLeave?.()
    },
  )
  usePortalDropdownClose({ open, onClose: () => show(false), ignore: [frame, list], closeOnEscape: false })

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a click beside the text only leads into it
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard reaches the input by itself
    <div
      ref={frame}
      // A press on a chip, the arrow or the list leaves the focus in the input.
      onMouseDown={(event) => event.target !== input.current && event.preventDefault()}
      onClick={() => {
        input.current?.focus()
        show(true)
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
        {...inputProps}
        ref={input}
        role="combobox"
        aria-expanded={open}
        aria-controls={open ? listId : undefined}
        aria-autocomplete="list"
        aria-activedescendant={open && marked >= 0 ? `${listId}-${marked}` : undefined}
        autoComplete="off"
        autoCapitalize="off"
        spellCheck={false}
        value={text}
        onChange={({ target }) => {
          onType(target.value)
          show(true)
        }}
        {...visit}
        onKeyDown={handleKey}
        className="min-w-24 flex-1 bg-transparent px-1 outline-none placeholder:text-muted-foreground"
      />
      <button
        type="button"
        tabIndex={-1}
        aria-label={t('showOptions')}
        onClick={(event) => {
          event.stopPropagation()
          show(!open)
          input.current?.focus()
        }}
        className="flex size-6 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
      >
        <ChevronDown className={cn('size-4 transition-transform', open && 'rotate-180')} />
      </button>
      {open && (
        <FloatingList id={listId} ref={list} field={frame} label={t('builtinTools')}>
          <p aria-hidden className="px-2 pt-1 pb-1.5 text-muted-foreground text-xs">
            {t('builtinTools')}
          </p>
          {suggestions.map((tool, index) => (
            // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input, which names the active option
            // biome-ignore lint/a11y/useKeyWithClickEvents: the input handles the keys
            <div
              key={tool.name}
              id={`${listId}-${index}`}
              role="option"
              aria-selected={tool.name === current}
              data-highlighted={index === marked || undefined}
              className={cn(LAYER_ITEM, 'justify-between gap-3 aria-selected:bg-brand-muted')}
              onPointerMove={() => setMarked(index)}
              onClick={(event) => {
                event.stopPropagation()
                choose(tool)
              }}
            >
              <span className="truncate">{labelOf(tool)}</span>
              <code className="shrink-0 text-muted-foreground text-xs">{tool.name}</code>
            </div>
          ))}
        </FloatingList>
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
