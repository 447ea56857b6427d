const SHORTEST = 800
const FADE = 300

/** Takes the picture away that `index.html` shows while the dashboard loads. */
export function removeSplash() {
  const splash = document.getElementById('splash')
  setTimeout(() => {
    splash?.setAttribute('data-leaving', '')
    setTimeout(() => splash?.remove(), FADE)
  }, SHORTEST)
}
