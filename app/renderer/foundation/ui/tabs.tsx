import { Tabs as Headless } from '@base-ui/react/tabs'
import { type ComponentProps, use } from 'react'
import { TabVisibleContext } from '@/foundation/hooks/use-refetch-when-shown'
import { cn, type Styled } from './cn'
import { SEGMENT_FRAME } from './segmented-control'

interface TabsProps<Value extends string>
  extends Styled<Omit<ComponentProps<typeof Headless.Root>, 'value' | 'defaultValue' | 'onValueChange'>> {
  value?: Value
  defaultValue?: Value
  onValueChange?: (value: Value) => void
}

export function Tabs<Value extends string>({ className, onValueChange, ...props }: TabsProps<Value>) {
  return (
    <Headless.Root
      onValueChange={(value) => onValueChange?.(value as Value)}
      className={cn('flex min-w-0 flex-col gap-4', className)}
      {...props}
    />
  )
}

interface TabsListProps extends Styled<ComponentProps<typeof Headless.List>> {
  /** For tabs inside the panel of other tabs. They look different, so that the two levels can be distinguished. */
  inner?: boolean
}

/** The row of tabs. It scrolls sideways if they don't fit. */
export function TabsList({ inner = false, className, ...props }: TabsListProps) {
  return (
    <Headless.List
      data-inner={inner || undefined}
      className={cn(
        'group/tabs flex shrink-0 gap-1 overflow-x-auto overflow-y-hidden [scrollbar-width:none]',
        inner ? [SEGMENT_FRAME, 'gap-0 self-start'] : 'shadow-[inset_0_-1px_var(--border)]',
        className,
      )}
      {...props}
    />
  )
}

export function TabsTrigger({ className, ...props }: Styled<ComponentProps<typeof Headless.Tab>>) {
  return (
    <Headless.Tab
      className={cn(
        'flex h-9 shrink-0 select-none items-center gap-1.5 whitespace-nowrap border-transparent border-b-2 px-2.5 font-medium text-muted-foreground text-sm',
        'transition-colors hover:text-foreground focus-visible:rounded-md focus-visible:-outline-offset-2',
        'data-active:border-primary data-active:text-foreground data-disabled:pointer-events-none data-disabled:opacity-50',
        'group-data-inner/tabs:h-control group-data-inner/tabs:rounded-md group-data-inner/tabs:border-0 group-data-inner/tabs:px-3',
        'group-data-inner/tabs:data-active:bg-brand-muted group-data-inner/tabs:data-active:text-brand',
        'pointer-coarse:h-11 forced-colors:border-[Canvas] [&_svg]:size-4 [&_svg]:shrink-0',
        className,
      )}
      {...props}
    />
  )
}

/**
 * The content of a tab, which is only rendered while the tab is selected. To keep it mounted use `KeepMountedTab`. The
 * Tab key moves to its first control, not to the panel itself.
 */
export function TabsContent({ className, children, ...props }: Styled<ComponentProps<typeof Headless.Panel>>) {
  const isParentShown = use(TabVisibleContext)
  return (
    <Headless.Panel
      tabIndex={-1}
      // Hidden while it closes: the previous panel stays in the DOM for a frame, or longer if the browser is busy.
      className={cn('min-w-0 rounded-md data-ending-style:hidden', className)}
      render={(panel, { hidden }) => (
        <div {...panel}>
          <TabVisibleContext value={isParentShown && !hidden}>{children}</TabVisibleContext>
        </div>
      )}
      {...props}
    />
  )
}
