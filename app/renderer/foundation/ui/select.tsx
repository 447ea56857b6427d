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
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { cn, type Styled } from './cn'
import { useDescribedBy } from './described-by'
import { FIELD_CLASSES } from './input'
import { POPUP_BOX, POPUP_ITEM } from './popup-styles'
import { mergeRefs, passFocusToParent, useRestoreFocus } from './restore-focus'
import { MAX_WITHOUT_SEARCH } from './searchable-options'
import { type SelectOption, SelectSearch, type ServerSearch } from './select-search'

interface SelectProps<Value extends string> {
  /** Empty if nothing is chosen yet, or for an item with an empty value. */
  value: Value | ''
  onValueChange: (value: Value) => unknown
  disabled?: boolean
  name?: string
  /** Only for a menu that is also opened by something else. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /**
   * The items are the results of a search field next to the select, and may be incomplete. So the select has no search
   * of its own, which would miss the others.
   */
  filtered?: boolean
  serverSearch?: ServerSearch
  /**
   * Replaces a `SelectContent`. Use it in the rows of a list: even a thousand options cost nothing until the select is
   * opened.
   */
  options?: readonly SelectOption[]
  children: ReactNode
}

/** Set if the select has so many items that it opens a search instead of a menu. */
const SearchContext = createContext<{
  id: string
  isOpen: boolean
  trigger: RefObject<HTMLButtonElement | null>
} | null>(null)

/**
 * A select. With more than 50 items it opens a search instead of a menu. If `onValueChange` returns a promise, as in
 * `onValueChange={(status) => change.mutate({ id, status })}`, the new value is shown immediately, and the select is
 * locked until the promise settles. If saving fails, the previous value is shown again.
 */
export function Select<Value extends string>(props: SelectProps<Value>) {
  const {
    value,
    onValueChange,
    filtered,
    serverSearch,
    options = optionsOf(props.children),
    children,
    ...field
  } = props
  const { isWaiting, waitFor } = usePendingPromise()
  const [chosen, setChosen] = useState<string | null>(null)
  const [isSearching, setSearching] = useState(false)
  const trigger = useRef<HTMLButtonElement>(null)
  const id = useId()
  const isSearched = !!serverSearch || (options.length > MAX_WITHOUT_SEARCH && !filtered)
  const current = isWaiting ? chosen : value || (options.some((one) => one.value === NONE) ? NONE : null)

  function choose(next: string) {
    setChosen(next)
    waitFor(onValueChange((next === NONE ? '' : next) as Value))
  }

  return (
    <SearchContext value={isSearched ? { id, isOpen: isSearching, trigger } : null}>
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
          serverSearch={serverSearch}
        />
      )}
    </SearchContext>
  )
}

/**
 * Typing a letter selects an item even if the menu is closed. This is only allowed in forms, where the user notices it
 * before saving. Elsewhere it would be saved immediately, for example when a barcode scanner types a code.
 */
function waitsForSave() {
  return !!document.activeElement?.closest('form')
}

/**
 * Replaces the empty value internally, because Base UI treats an empty text as no selection. Real values are never a
 * single space.
 */
const NONE = ' '

interface SelectTriggerProps extends Styled<ComponentProps<typeof Headless.Trigger>> {
  size?: 'default' | 'sm'
}

/** The button that opens the menu. Its content is a `SelectValue` or anything else. */
export function SelectTrigger({ size = 'default', ref, className, children, ...props }: SelectTriggerProps) {
  const search = use(SearchContext)
  return (
    <Headless.Trigger
      ref={mergeRefs(passFocusToParent, search ? mergeRefs(search.trigger, ref) : ref)}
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

/**
 * The label of the selected item, or `placeholder`. If a component of your own renders the items, pass the label as
 * `children`.
 */
export function SelectValue({ className, ...props }: Styled<ComponentProps<typeof Headless.Value>>) {
  return (
    // `truncate` only works for plain text. A label with an icon has to truncate its own text.
    <Headless.Value
      className={cn('min-w-0 items-center gap-2 truncate has-[>*]:flex [&_svg]:size-4', className)}
      {...props}
    />
  )
}

export function SelectContent({ className, children, ...props }: Styled<ComponentProps<typeof Headless.Popup>>) {
  // With a search there is no menu. Base UI would render it as soon as the trigger has the focus.
  if (use(SearchContext)) return null
  return (
    <Headless.Portal>
      <Headless.Positioner alignItemWithTrigger={false} align="start" sideOffset={4} className="z-50">
        <SelectPopup
          className={cn(
            POPUP_BOX,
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

/** If the choice removes the select itself, the element around it gets the focus. */
function SelectPopup({ ref, ...props }: ComponentProps<typeof Headless.Popup>) {
  return <Headless.Popup ref={useRestoreFocus(ref)} {...props} />
}

interface SelectItemProps extends Styled<Omit<ComponentProps<typeof Headless.Item>, 'value'>> {
  /** Empty for an item that resets the selection. */
  value: string
}

export function SelectItem({ value, className, children, ...props }: SelectItemProps) {
  return (
    <Headless.Item value={value || NONE} className={cn(POPUP_ITEM, 'relative pr-8', className)} {...props}>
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

/** Reads the options from the `SelectItem` elements, because a closed menu isn't mounted. */
function optionsOf(children: ReactNode, options: SelectOption[] = []) {
  Children.forEach(children, (child) => {
    if (!isValidElement<{ value?: string; disabled?: boolean; children?: ReactNode }>(child)) return
    const { value, disabled, children: inner } = child.props
    if (child.type === SelectItem && value !== undefined) options.push({ value: value || NONE, label: inner, disabled })
    else if (typeof inner !== 'function') optionsOf(inner, options)
  })
  return options
}
