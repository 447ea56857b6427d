import { Menu } from '@base-ui/react/menu'
import { Check } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn, type Styled } from './cn'
import { POPUP_BOX, POPUP_ITEM } from './popup-styles'
import { useRestoreFocus } from './restore-focus'

export const DropdownMenu = Menu.Root

/** A button, or another element by `render`: `<DropdownMenuTrigger render={<Button size="icon" aria-label="…" />}>`. */
export function DropdownMenuTrigger(props: Styled<ComponentProps<typeof Menu.Trigger>>) {
  return <Menu.Trigger {...props} />
}

interface DropdownMenuContentProps extends Styled<ComponentProps<typeof Menu.Popup>> {
  align?: 'start' | 'center' | 'end'
  /** The element next to which the menu opens if there is no trigger. */
  anchor?: Element
}

export function DropdownMenuContent({ align = 'start', anchor, className, ...props }: DropdownMenuContentProps) {
  return (
    <Menu.Portal>
      <Menu.Positioner anchor={anchor} align={align} sideOffset={4} className="z-50">
        <MenuPopup
          className={cn(
            POPUP_BOX,
            'max-h-(--available-height) min-w-44 max-w-(--available-width) origin-(--transform-origin) overflow-y-auto p-1 outline-none',
            className,
          )}
          {...props}
        />
      </Menu.Positioner>
    </Menu.Portal>
  )
}

function MenuPopup({ ref, ...props }: ComponentProps<typeof Menu.Popup>) {
  return <Menu.Popup ref={useRestoreFocus(ref)} finalFocus={false} {...props} />
}

interface DropdownMenuItemProps extends Styled<ComponentProps<typeof Menu.Item>> {
  variant?: 'default' | 'destructive'
}

/** A menu item, whose action is its `onClick`. */
export function DropdownMenuItem({ variant = 'default', className, ...props }: DropdownMenuItemProps) {
  return (
    <Menu.Item
      className={cn(
        POPUP_ITEM,
        variant === 'destructive' ? 'text-danger data-highlighted:bg-danger-muted' : '[&_svg]:text-muted-foreground',
        className,
      )}
      {...props}
    />
  )
}

/** One of several options, with a check mark if it is selected. `DropdownMenuRadioGroup` has the value. */
export function DropdownMenuRadioItem({
  className,
  children,
  ...props
}: Styled<ComponentProps<typeof Menu.RadioItem>>) {
  return (
    <Menu.RadioItem className={cn(POPUP_ITEM, 'relative pr-8', className)} {...props}>
      {children}
      <Menu.RadioItemIndicator className="absolute right-2 text-brand">
        <Check />
      </Menu.RadioItemIndicator>
    </Menu.RadioItem>
  )
}

export const DropdownMenuRadioGroup = Menu.RadioGroup

/** The heading of a `DropdownMenuGroup`. */
export function DropdownMenuLabel({ className, ...props }: Styled<ComponentProps<typeof Menu.GroupLabel>>) {
  return <Menu.GroupLabel className={cn('px-2 py-1.5 text-muted-foreground text-xs', className)} {...props} />
}

export const DropdownMenuGroup = Menu.Group

export function DropdownMenuSeparator({ className, ...props }: ComponentProps<'hr'>) {
  return <hr className={cn('-mx-1 my-1 border-border', className)} {...props} />
}
