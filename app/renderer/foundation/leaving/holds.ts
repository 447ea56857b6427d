/**
 * What keeps people from leaving a page or the session unasked. It stays while a lost connection hides the screen. Forms
 * and uploads see to it by themselves, other parts of a screen by `useUnsavedWarning` and `useFollowsJob`. What outlives
 * its screen, but neither the session nor the tab, is told here: texts by `holdDrafts`, work by `holdDuring`.
 */

interface Unsaved {
  /** The address under which it is kept, if any. */
  keptUnder?: string
  /** It is on its way to the server. */
  isSaving?: boolean
  /** It is saved, but shown here for the last time. */
  isUncopied?: boolean
}

/** The parts of the screen that hold something unsaved. */
const unsaved = new Map<string, Unsaved>()

/** The parts of the screen that follow something long, which goes on without them. */
const following = new Set<string>()

/** Whether something is being written that outlives its screen, told by each place that keeps such texts. */
const drafts: (() => boolean)[] = []

let underWay = 0

/** Somebody has chosen another page, and waits for the way there. */
let isLeaving = false

export function holdUnsaved(id: string, held: Unsaved) {
  unsaved.set(id, held)
}

export function releaseUnsaved(id: string) {
  unsaved.delete(id)
}

/** For a page that leaves by itself once its record is gone: nothing could be saved any more. */
export function forgetUnsaved() {
  unsaved.clear()
}

export function holdFollowing(id: string): () => void {
  following.add(id)
  return () => void following.delete(id)
}

/** For what stays when another screen opens, but goes with the session and with the tab. */
export function holdDrafts(hasDraft: () => boolean) {
  drafts.push(hasDraft)
}

/** For work that only this tab can finish, such as sending files: it ends with the session and with the tab. */
export async function holdDuring<Result>(work: Promise<Result>): Promise<Result> {
  underWay += 1
  try {
    return await work
  } finally {
    underWay -= 1
  }
}

/** What the open page holds; with a path only what would go on the way there. */
export function heldByPage(path?: string): 'page' | 'saving' | 'uncopied' | 'job' | undefined {
  const isKept = (address?: string) => path && address && (path === address || path.startsWith(`${address}/`))
  const held = [...unsaved.values()].filter(({ keptUnder }) => !isKept(keptUnder))
  if (held.length > 0) {
    if (held.every(({ isSaving }) => isSaving)) return 'saving'
    return held.every(({ isUncopied }) => isUncopied) ? 'uncopied' : 'page'
  }
  return following.size > 0 ? 'job' : undefined
}

export function setLeaving(leaves: boolean) {
  isLeaving = leaves
}

/** Whether a save has to lead nowhere: its person is on the way to another page. */
export function leavesPage(): boolean {
  return isLeaving
}

/** What the session holds, whichever page is open. */
export function heldBySession(): 'draft' | 'work' | undefined {
  if (drafts.some((hasDraft) => hasDraft())) return 'draft'
  return underWay > 0 ? 'work' : undefined
}

// Tests of the clients run without a page.
globalThis.addEventListener?.('beforeunload', (event) => {
  if (heldByPage() || heldBySession()) event.preventDefault()
})
