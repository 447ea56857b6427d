import { cn } from './cn'

/** The animation of all popups: a short fade with slight scaling. */
export const POPUP_MOTION =
  'transition-[opacity,scale] data-starting-style:scale-[0.98] data-starting-style:opacity-0 data-ending-style:scale-[0.98] data-ending-style:opacity-0 data-instant:transition-none'

/** The box of menus, selects and popovers. */
export const POPUP_BOX = cn('rounded-lg border border-border bg-raised text-foreground shadow-md', POPUP_MOTION)

/** An item of a menu or a list of options. */
export const POPUP_ITEM = cn(
  'flex min-h-7 w-full cursor-default select-none items-center gap-2 rounded-md px-2 py-1 text-sm outline-none pointer-coarse:min-h-11 pointer-coarse:text-base',
  'data-highlighted:bg-hover data-disabled:pointer-events-none data-disabled:opacity-50 [&_svg]:size-4 [&_svg]:shrink-0',
)
