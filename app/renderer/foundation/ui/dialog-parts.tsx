import { Dialog as Headless } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { type ComponentProps, type SyntheticEvent, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { cn, type Styled } from './cn'
import { DescribedBy } from './described-by'
import { setInitialFocus } from './initial-focus'
import { useRestoreFocus } from './restore-focus'

interface DialogContentProps extends Styled<ComponentProps<typeof Headless.Popup>> {
  showCloseButton?: boolean
}

/**
 * The visible part of a dialog. The caller sets its width and height (`max-w-2xl`, `h-[80dvh]`); on phones it fills the
 * screen. The content scrolls while header and footer stay visible, even if both are inside a form.
 */
export function DialogContent({ showCloseButton = true, className, children, ...props }: DialogContentProps) {
  const { t } = useTexts('common')
  const contents = useRef<HTMLDivElement>(null)
  return (
    <Headless.Portal>
      <Headless.Backdrop
        forceRender
        // Clicking the backdrop leaves the focus in the dialog.
        onMouseDown={(event) => event.preventDefault()}
        className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0"
      />
      <DialogPopup
        initialFocus={() => {
          if (contents.current) setInitialFocus(contents.current)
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
            // `relative` keeps hidden inputs inside the scroll area. Otherwise focusing one would scroll the whole
            // dialog.
            'relative flex min-h-0 flex-auto flex-col gap-4 overflow-y-auto overscroll-contain px-5 *:shrink-0',
            // Keeps a focused element from being scrolled behind the header or the footer.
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

/** A dialog without styles. When it closes, the focus returns to the element that had it before. */
export function DialogPopup({ ref, ...props }: ComponentProps<typeof Headless.Popup>) {
  return (
    <DescribedBy id={undefined}>
      <Headless.Popup
        ref={useRestoreFocus(ref)}
        finalFocus={false}
        data-dialog
        // A closing dialog ignores clicks. Otherwise a second click or Enter would submit its form again.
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
 * Header and footer extend over the padding of the dialog. The negative margins are on an inner element: on the sticky
 * element itself, WebKit would count the padding twice, and the dialog could be scrolled sideways.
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

/** For confirmations, which stay small on phones too. */
export const SMALL_DIALOG =
  'max-w-md max-sm:h-fit max-sm:max-h-[calc(100dvh-2rem)] max-sm:w-[calc(100%-2rem)] max-sm:max-w-md max-sm:rounded-lg max-sm:border'
