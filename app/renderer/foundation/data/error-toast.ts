import { SessionChangedError } from '@/foundation/connection/api-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { toast } from '@/foundation/session/toast-store'

/** A title, or a title and a message. */
export type ToastText = string | [title: string, message: string]

/**
 * The title above the error message. Without one, the error message is the title. A function returns the whole toast.
 * `false`, or a function that returns nothing, shows no toast.
 */
export type ErrorToastText<Input> = string | false | ((failure: Error, input: Input) => ToastText | undefined)

export function showErrorToast<Input>(text: ErrorToastText<Input> | undefined, failure: Error, input: Input) {
  if (text === false || failure instanceof SessionChangedError) return
  if (typeof text === 'function') {
    const toastText = text(failure, input)
    if (toastText) toast.error(...([toastText].flat() as [string]))
  } else if (text) toast.error(text, getErrorMessage(failure))
  else toast.error(getErrorMessage(failure))
}
