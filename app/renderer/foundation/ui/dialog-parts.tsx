import { Dialog as Headless } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { type ComponentProps, type SyntheticEvent, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { cn, type Styled } from './cn'
import { DescribedBy } from './described-by'
import { giveFirstFocus } from './first-focus'
import { useFocusReturn } from './focus-heirs'

interface DialogContentProps extends Styled<ComponentProps<typeof Headless.Popup>> {
  showCloseButton?: boolean
}

/**
 * The window. Width and height come from the caller (`max-w-2xl`, `h-[80dvh]`); on a phone it fills the screen.
 * Its content scrolls while header and footer stay, also when both stand inside a form.
 */
export function DialogContent({ showCloseButton = true, className, children, ...props }: DialogContentProps) {
  const { t } = useTexts('common')
  const contents = useRef<HTMLDivElement>(null)
  return (
    <Headless.Portal>
      <Headless.Backdrop
        forceRender
        // A press beside the window leaves the focus in it.
        onMouseDown={(event) => event.preventDefault()}
        className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0"
      />
      <DialogPopup
        initialFocus={() => {
          if (contents.current) giveFirstFocus(contents.current)
          return false
        }}
        className={cn(
          'fixed inset-0 z-50 m-auto flex h-fit max-h-[calc(100dvh-4rem)] w-[calc(100%-2rem)] max-w-lg flex-col overflow-hidden rounded-lg border border-border bg-raised text-foreground shadow-lg outline-none',
          'transition-[opacity,scale] data-ending-style:scale-[0.98] data-starting-style:scale-[0.98] data-ending-style:opacity-0 data-starting-style:opacity-0',
          'max-sm:h-dvh max-sm:max-h-none max-sm:w-full max-sm:max-w-none max-sm:rounded-none max-sm:border-0',
          className,
        )}
        {...props}
      >
        <div
          ref={contents}
          className={cn(
            // Hidden inputs stand where they are in it: else a way to one of them pushes the whole window.
            'relative flex min-h-0 flex-auto flex-col gap-4 overflow-y-auto overscroll-contain px-5 *:shrink-0',
            // What gets the focus doesn't stop behind the heading or the buttons.
            'scroll-pt-16 scroll-pb-18 not-has-data-dialog-header:pt-5 not-has-data-dialog-footer:pb-5',
          )}
        >
          {children}
        </div>
        {showCloseButton && (
          <Headless.Close
            render={<Button variant="ghost" size="icon" type="button" />}
            className="absolute top-3 right-3 z-20 size-7 text-muted-foreground pointer-coarse:top-1.5 pointer-coarse:size-11"
            aria-label={t('close')}
          >
            <X />
          </Headless.Close>
        )}
      </DialogPopup>
    </Headless.Portal>
  )
}

/** The window without a look. When it is gone, the focus returns to what opened it. */
export function DialogPopup({ ref, ...props }: ComponentProps<typeof Headless.Popup>) {
  return (
    <DescribedBy id={undefined}>
      <Headless.Popup
        ref={useFocusReturn(ref)}
        finalFocus={false}
        data-window
        // While it fades, a second press or Enter would send its form once more.
        render={(popup, { open }) => <div {...popup} onClickCapture={open ? undefined : ignore} />}
        {...props}
      />
    </DescribedBy>
  )
}

function ignore(event: SyntheticEvent) {
  event.preventDefault()
  event.stopPropagation()
}

/*
 * Heading and buttons reach over the padding of the window by a box of their own within them. Where they did so
 * themselves, WebKit would count the padding twice, and the window could be pushed sideways.
 */

export function DialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div data-dialog-header className="tall:sticky top-0 z-10 -mb-2">
      <div
        className={cn(
          'line-when-scrolled-down -mx-5 flex flex-col gap-0.5 border-transparent border-b bg-raised pt-4 pr-12 pb-3 pl-5',
          className,
        )}
        {...props}
      />
    </div>
  )
}

export function DialogTitle({ className, ...props }: Styled<ComponentProps<typeof Headless.Title>>) {
  return <Headless.Title className={cn('wrap-anywhere font-semibold text-lg leading-6', className)} {...props} />
}

export function DialogDescription({ className, ...props }: Styled<ComponentProps<typeof Headless.Description>>) {
  return <Headless.Description className={cn('wrap-break-word text-muted-foreground text-sm', className)} {...props} />
}

export function DialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div data-dialog-footer className="tall:sticky bottom-0 z-10 mt-auto">
      <div
        className={cn(
          'line-until-scrolled-down -mx-5 flex flex-wrap items-center justify-end gap-2 border-transparent border-t bg-raised px-5 pt-2.5 pb-4',
          className,
        )}
        {...props}
      />
    </div>
  )
}

/** A question stays a small window on a phone too. */
export const SMALL_WINDOW =
  'max-w-md max-sm:h-fit max-sm:max-h-[calc(100dvh-2rem)] max-sm:w-[calc(100%-2rem)] max-sm:max-w-md max-sm:rounded-lg max-sm:border'
