/** The screen says only that something went wrong: the reason is kept for whoever looks into it. */
export function logFailure(what: string) {
  return (failure: unknown): never => {
    console.error(what, failure)
    throw failure
  }
}
