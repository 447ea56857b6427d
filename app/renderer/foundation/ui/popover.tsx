import { Popover as Headless } from '@base-ui/react/popover'
import { type ComponentProps, createContext, use, useId } from 'react'
import { cn, type Styled } from './cn'
import { POPUP_BOX } from './popup-styles'
import { useRestoreFocus } from './restore-focus'

/** The id of the trigger, which labels the popover unless that has an `aria-label`. */
const TriggerIdContext = createContext<string | undefined>(undefined)

export function Popover(props: ComponentProps<typeof Headless.Root>) {
  return (
    <TriggerIdContext value={useId()}>
      <Headless.Root {...props} />
    </TriggerIdContext>
  )
}

/** A button, or another element by `render`: `<PopoverTrigger render={<Button variant="outline" />}>`. */
export function PopoverTrigger(props: Styled<ComponentProps<typeof Headless.Trigger>>) {
  return <Headless.Trigger id={use(TriggerIdContext)} {...props} />
}

interface PopoverContentProps extends Styled<ComponentProps<typeof Headless.Popup>> {
  align?: 'start' | 'center' | 'end'
}

export function PopoverContent({ align = 'start', className, ...props }: PopoverContentProps) {
  const triggerId = use(TriggerIdContext)
  return (
    <Headless.Portal>
      <Headless.Positioner align={align} sideOffset={4} className="z-50">
        <PopoverPopup
          aria-labelledby={props['aria-label'] ? undefined : triggerId}
          className={cn(
            POPUP_BOX,
            'max-h-(--available-height) w-72 max-w-(--available-width) origin-(--transform-origin) overflow-y-auto p-3',
            className,
          )}
          {...props}
        />
      </Headless.Positioner>
    </Headless.Portal>
  )
}

function PopoverPopup({ ref, ...props }: ComponentProps<typeof Headless.Popup>) {
  return <Headless.Popup ref={useRestoreFocus(ref)} finalFocus={false} {...props} />
}
