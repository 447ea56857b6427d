const FADE_DEADLINE = 800
const FADE_DURATION = 300

let fadeStartedAt = 0

/**
 * Fades out the splash image of `index.html`. Call it as soon as there is something to see behind the image; further
 * calls do nothing.
 */
export function fadeSplash() {
  fadeStartedAt ||= performance.now()
  document.getElementById('splash')?.setAttribute('data-leaving', '')
}

/**
 * Removes the splash image once it has faded out. Call it after the first render: if the screen still waits for the
 * server, the image fades out after 800 ms.
 */
export function removeSplash() {
  setTimeout(() => {
    fadeSplash()
    setTimeout(() => document.getElementById('splash')?.remove(), fadeStartedAt + FADE_DURATION - performance.now())
  }, FADE_DEADLINE)
}
