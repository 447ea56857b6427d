// Runs before anything is painted, so that a dark page never flashes white.
;(() => {
  let theme
  try {
    theme = JSON.parse(localStorage.getItem('tavelmir:ui') || '{}').state?.theme
  } catch {}
  const isDark = theme === 'dark' || (theme !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches)
  document.documentElement.classList.toggle('dark', isDark)

  // The content security policy forbids code made from text; without this the schema library tries it first.
  Object.assign(globalThis, { __zod_globalConfig: { jitless: true } })
})()
