/**
 * Unsaved edits, drafts and running work, which need a confirmation before the user leaves the page or the session.
 * They stay registered while a lost connection hides the screen.
 *
 * Forms and uploads register themselves. Other components use `useUnsavedWarning` and `useRunningJobWarning`. Use this
 * file for anything that outlives its screen, but neither the session nor the tab: `addDraftCheck` for texts,
 * `guardUntilSettled` for work.
 */

interface Unsaved {
  /** Navigating to this path, or below it, keeps the edits. */
  keptUnder?: string
  /** It is being saved. */
  isSaving?: boolean
  /** It is saved, but shown for the last time, such as a secret. */
  isUncopied?: boolean
}

/** By the id of the component that registered it. */
const unsaved = new Map<string, Unsaved>()

/** The ids of components that show a long-running job, which continues without them. */
const watchedJobs = new Set<string>()

/** Each function returns whether there is an unsent text that outlives its screen. */
const draftChecks: (() => boolean)[] = []

let pendingWork = 0

/** A navigation is blocked until the user confirms it or a running save has finished. */
let hasPendingNavigation = false

export function addUnsaved(id: string, edits: Unsaved) {
  unsaved.set(id, edits)
}

export function removeUnsaved(id: string) {
  unsaved.delete(id)
}

/** For a page that navigates away because its record was deleted: the edits can't be saved any more. */
export function clearUnsaved() {
  unsaved.clear()
}

export function addWatchedJob(id: string): () => void {
  watchedJobs.add(id)
  return () => void watchedJobs.delete(id)
}

/** Registers texts that are kept when another screen opens, but are lost with the session or the tab. */
export function addDraftCheck(hasDraft: () => boolean) {
  draftChecks.push(hasDraft)
}

/**
 * Asks for confirmation before the session or the tab ends while `work` is running. For work that only this tab can
 * finish, such as an upload. Returns the result of `work`.
 */
export async function guardUntilSettled<Result>(work: Promise<Result>): Promise<Result> {
  pendingWork += 1
  try {
    return await work
  } finally {
    pendingWork -= 1
  }
}

/** Returns why leaving the page needs a confirmation, if it does. Edits that are kept under `path` don't count. */
export function pageLeaveReason(path?: string): 'page' | 'saving' | 'uncopied' | 'job' | undefined {
  const isKept = (keptPath?: string) => path && keptPath && (path === keptPath || path.startsWith(`${keptPath}/`))
  const blocking = [...unsaved.values()].filter(({ keptUnder }) => !isKept(keptUnder))
  if (blocking.length > 0) {
    if (blocking.every(({ isSaving }) => isSaving)) return 'saving'
    return blocking.every(({ isUncopied }) => isUncopied) ? 'uncopied' : 'page'
  }
  return watchedJobs.size > 0 ? 'job' : undefined
}

export function setNavigating(isPending: boolean) {
  hasPendingNavigation = isPending
}

/** Whether the user is leaving for another page. A save that finishes then must not navigate elsewhere. */
export function isNavigating(): boolean {
  return hasPendingNavigation
}

/** Returns why ending the session needs a confirmation, if it does, no matter which page is open. */
export function sessionLeaveReason(): 'draft' | 'work' | undefined {
  if (draftChecks.some((hasDraft) => hasDraft())) return 'draft'
  return pendingWork > 0 ? 'work' : undefined
}

// Some unit tests run without a DOM.
globalThis.addEventListener?.('beforeunload', (event) => {
  if (pageLeaveReason() || sessionLeaveReason()) event.preventDefault()
})
