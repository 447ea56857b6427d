import { Select as Headless } from '@base-ui/react/select'
import { Check, ChevronDown } from 'lucide-react'
import {
  Children,
  type ComponentProps,
  createContext,
  isValidElement,
  type ReactNode,
  type RefObject,
  use,
  useId,
  useRef,
  useState,
} from 'react'
import { useWaiting } from '@/foundation/hooks/use-waiting'
import { cn, type Styled } from './cn'
import { useDescribedBy } from './described-by'
import { bothRefs, handFocusUp, useFocusReturn } from './focus-heirs'
import { FIELD_CLASSES } from './input'
import { LAYER_BOX, LAYER_ITEM } from './layer'
import { MOST_UNSEARCHED } from './many-choices'
import { type SelectOption, SelectSearch, type SelectSearching } from './select-search'

interface SelectProps<Value extends string> {
  /** Empty for the item with an empty value, and without one for nothing chosen yet. */
  value: Value | ''
  onValueChange: (value: Value) => unknown
  disabled?: boolean
  name?: string
  /** For a list that something else may open, too. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /** The items are what a search beside it has found, maybe not all: a search of its own would miss the others. */
  isFound?: boolean
  searching?: SelectSearching
  /** In place of a `SelectContent`, for rows of a list: a thousand choices cost them nothing until they are opened. */
  options?: readonly SelectOption[]
  children: ReactNode
}

/** Of a select with so many items that they are searched in place of a menu. */
const Search = createContext<{ id: string; isOpen: boolean; trigger: RefObject<HTMLButtonElement | null> } | null>(null)

/**
 * When its handler returns a promise, as in `onValueChange={(status) => change.start({ id, status })}`, it shows at once
 * what was chosen, stays closed while that is sent, and falls back when it fails.
 */
export function Select<Value extends string>(props: SelectProps<Value>) {
  const { value, onValueChange, isFound, searching, options = optionsOf(props.children), children, ...field } = props
  const { isWaiting, waitFor } = useWaiting()
  const [chosen, setChosen] = useState<string | null>(null)
  const [isSearching, setSearching] = useState(false)
  const trigger = useRef<HTMLButtonElement>(null)
  const id = useId()
  const isSearched = !!searching || (options.length > MOST_UNSEARCHED && !isFound)
  const current = isWaiting ? chosen : value || (options.some((one) => one.value === NONE) ? NONE : null)

  function choose(next: string) {
    setChosen(next)
    waitFor(onValueChange((next === NONE ? '' : next) as Value))
  }

  return (
    <Search value={isSearched ? { id, isOpen: isSearching, trigger } : null}>
      <Headless.Root<string>
        {...field}
        value={current}
        readOnly={isWaiting}
        onValueChange={(next, { reason }) => {
          if (next !== null && (reason !== 'none' || waitsForSave())) choose(next)
        }}
        items={options}
        onOpenChange={(isOpening, details) => {
          if (!isOpening || !(isWaiting || isSearched)) return field.onOpenChange?.(isOpening)
          details.cancel()
          setSearching(!isWaiting && !isSearching)
        }}
        modal={false}
      >
        {children}
        {props.options && !isSearched && (
          <SelectContent>
            {options.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        )}
      </Headless.Root>
      {isSearched && isSearching && (
        <SelectSearch
          id={id}
          trigger={trigger}
          options={options}
          value={current}
          onChoose={choose}
          onClose={() => setSearching(false)}
          searching={searching}
        />
      )}
    </Search>
  )
}

/**
 * Letters choose in a closed list too. In a form one sees that before it is saved; elsewhere the choice would be sent at
 * once, by a code that a scanner types.
 */
function waitsForSave() {
  return !!document.activeElement?.closest('form')
}

/** What stands for an empty value underneath, where an empty one would count as no choice. No other is a blank. */
const NONE = ' '

interface SelectTriggerProps extends Styled<ComponentProps<typeof Headless.Trigger>> {
  size?: 'default' | 'sm'
}

/** Holds a `SelectValue`, or any content of the caller's in its place. */
export function SelectTrigger({ size = 'default', ref, className, children, ...props }: SelectTriggerProps) {
  const search = use(Search)
  return (
    <Headless.Trigger
      ref={bothRefs(handFocusUp, search ? bothRefs(search.trigger, ref) : ref)}
      {...(search && {
        'aria-expanded': search.isOpen,
        'aria-controls': search.isOpen ? search.id : undefined,
        'aria-haspopup': 'dialog',
      })}
      className={cn(
        FIELD_CLASSES,
        'flex select-none items-center justify-between gap-2 pr-2 pl-2.5 text-left data-placeholder:text-faint-foreground',
        'data-popup-open:border-ring data-disabled:cursor-not-allowed data-disabled:bg-muted data-disabled:opacity-60 data-readonly:cursor-progress',
        size === 'sm' ? 'h-control-sm' : 'h-control',
        className,
      )}
      {...props}
      aria-describedby={useDescribedBy(props)}
    >
      {children}
      <Headless.Icon className="text-muted-foreground">
        <ChevronDown className="size-4" />
      </Headless.Icon>
    </Headless.Trigger>
  )
}

/** The text of the chosen item, else `placeholder`. Items made by a component of the caller's need `children` here. */
export function SelectValue({ className, ...props }: Styled<ComponentProps<typeof Headless.Value>>) {
  return (
    // Only a plain text can end in an ellipsis; with an icon beside it the text truncates itself.
    <Headless.Value
      className={cn('min-w-0 items-center gap-2 truncate has-[>*]:flex [&_svg]:size-4', className)}
      {...props}
    />
  )
}

export function SelectContent({ className, children, ...props }: Styled<ComponentProps<typeof Headless.Popup>>) {
  // The menu would be drawn as soon as its trigger has the focus.
  if (use(Search)) return null
  return (
    <Headless.Portal>
      <Headless.Positioner alignItemWithTrigger={false} align="start" sideOffset={4} className="z-50">
        <SelectPopup
          className={cn(
            LAYER_BOX,
            'max-h-[min(var(--available-height),22rem)] min-w-(--anchor-width) max-w-[min(var(--available-width),32rem)] origin-(--transform-origin) overflow-y-auto outline-none',
            className,
          )}
          {...props}
        >
          <Headless.List className="p-1">{children}</Headless.List>
        </SelectPopup>
      </Headless.Positioner>
    </Headless.Portal>
  )
}

/** A choice may take its own control away: then what is around that gets the focus. */
function SelectPopup({ ref, ...props }: ComponentProps<typeof Headless.Popup>) {
  return <Headless.Popup ref={useFocusReturn(ref)} {...props} />
}

interface SelectItemProps extends Styled<Omit<ComponentProps<typeof Headless.Item>, 'value'>> {
  /** Empty for the one that takes the others back. */
  value: string
}

export function SelectItem({ value, className, children, ...props }: SelectItemProps) {
  return (
    <Headless.Item value={value || NONE} className={cn(LAYER_ITEM, 'relative pr-8', className)} {...props}>
      <Headless.ItemText className="wrap-anywhere flex min-w-0 items-center gap-2">{children}</Headless.ItemText>
      <Headless.ItemIndicator className="absolute right-2 text-brand">
        <Check />
      </Headless.ItemIndicator>
    </Headless.Item>
  )
}

/** Items under a heading. */
export function SelectGroup({ label, children }: { label: string; children: ReactNode }) {
  return (
    <Headless.Group>
      <Headless.GroupLabel className="px-2 pt-2 pb-1 text-muted-foreground text-xs">{label}</Headless.GroupLabel>
      {children}
    </Headless.Group>
  )
}

/** The closed list isn't mounted, so the items are looked up among the elements that will fill it. */
function optionsOf(children: ReactNode, options: SelectOption[] = []) {
  Children.forEach(children, (child) => {
    if (!isValidElement<{ value?: string; disabled?: boolean; children?: ReactNode }>(child)) return
    const { value, disabled, children: inner } = child.props
    if (child.type === SelectItem && value !== undefined) options.push({ value: value || NONE, label: inner, disabled })
    else if (typeof inner !== 'function') optionsOf(inner, options)
  })
  return options
}
