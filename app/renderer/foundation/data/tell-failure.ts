import { SessionLeft } from '@/foundation/connection/api-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { toast } from '@/foundation/session/toast-store'

/** The heading of a toast, or its heading and message. */
export type ToastText = string | [title: string, message: string]

/**
 * The heading over the reason of a failure; without one the reason stands alone. A function words the whole toast.
 * `false`, and a function that gives nothing, show none.
 */
export type FailureText<Input> = string | false | ((failure: Error, input: Input) => ToastText | undefined)

export function tellFailure<Input>(text: FailureText<Input> | undefined, failure: Error, input: Input) {
  if (text === false || failure instanceof SessionLeft) return
  if (typeof text === 'function') {
    const words = text(failure, input)
    if (words) toast.error(...([words].flat() as [string]))
  } else if (text) toast.error(text, getErrorMessage(failure))
  else toast.error(getErrorMessage(failure))
}
