const SHORTEST = 800
const FADE = 300

let fadesAt = 0

/**
 * Lets the picture that `index.html` shows while the dashboard loads fade, as soon as there is something to see behind
 * it. Called again it does nothing.
 */
export function fadeSplash() {
  fadesAt ||= performance.now()
  document.getElementById('splash')?.setAttribute('data-leaving', '')
}

/** Takes the picture away after the first render, which may still wait for the server. */
export function removeSplash() {
  setTimeout(() => {
    fadeSplash()
    setTimeout(() => document.getElementById('splash')?.remove(), fadesAt + FADE - performance.now())
  }, SHORTEST)
}
