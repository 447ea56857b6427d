/**
 * Stands first in each page that `npm run browsers` opens. It keeps what goes wrong there, and tells what is on screen
 * to whoever asks `inPage`.
 */
;(() => {
  const CONTROLS = 'button, summary, [role=tab], [role=menuitem], [role=combobox]'
  const LAYERS = '[data-open]:is([role=dialog], [role=alertdialog], [role=menu]), [data-open][data-side] [role=listbox]'
  /** Of rows that are alike, two are enough. */
  const FURTHER_ROWS = ':is(li, tr, [role=row], [role=listitem]):nth-child(n + 3)'
  /** @type {string[]} */
  const faults = []

  addEventListener('unhandledrejection', ({ reason }) => tell('unhandled', reason))
  addEventListener('securitypolicyviolation', (event) =>
    tell('forbidden', `${event.violatedDirective} ${event.blockedURI}`),
  )
  addEventListener('error', tellError, true)
  for (const level of /** @type {const} */ (['error', 'warn'])) {
    const write = console[level]
    console[level] = (...values) => {
      tell(`console.${level}`, values.map((value) => value?.message ?? value).join(' '))
      write.apply(console, values)
    }
  }

  /** @param {Event} event */
  function tellError(event) {
    if (event instanceof ErrorEvent) {
      // Only means that the rest of the sizes is told with the next picture.
      if (!event.message.startsWith('ResizeObserver loop')) tell('error', event.error ?? event.message)
      return
    }
    const target = /** @type {HTMLElement} */ (event.target)
    // Firefox says so of modules that it has already, and which films and sounds play is up to the machine.
    if (target.matches('[rel=modulepreload], video, audio, source')) return
    tell('not loaded', target.getAttribute('src') ?? target.getAttribute('href'))
  }

  /**
   * @param {string} kind
   * @param {unknown} what
   */
  function tell(kind, what) {
    const text = what instanceof Error ? `${what.message} (${what.stack?.split('\n').slice(0, 3).join(' < ')})` : what
    faults.push(`${kind}: ${String(text).slice(0, 400)}`)
  }

  /** @param {Element} element */
  const isShown = (element) => element.checkVisibility({ visibilityProperty: true })
  const layers = () => [...document.querySelectorAll(LAYERS)].filter(isShown)
  /** What lies on top: the last window or menu that was opened, else the screen. */
  const top = () => /** @type {HTMLElement | null} */ (layers().at(-1) ?? document.querySelector('main'))
  const isLoading = () => !top() || !!document.querySelector('div.animate-pulse')
  const isMoving = () => document.getAnimations().some((one) => one instanceof CSSTransition)

  /** @param {HTMLElement | null} element */
  // biome-ignore lint/performance/useDomNodeTextContent: what is hidden doesn't count
  const textOf = (element) => element?.innerText.trim() ?? ''

  /** @param {number} milliseconds */
  const pause = (milliseconds) => new Promise((done) => setTimeout(done, milliseconds))

  /**
   * Waits until nothing loads or moves any more: then it has the same text at three looks. One without any may still be
   * on its way. Figures may run on.
   */
  async function settle() {
    const end = performance.now() + 45_000
    let before = ''
    for (let same = 0; same < (before ? 2 : 40) && performance.now() < end; ) {
      await pause(150)
      const text = textOf(top()).replace(/\d+/g, '')
      same = text === before && !isLoading() && !isMoving() ? same + 1 : 0
      before = text
    }
    if (isLoading()) tell('late', 'still loading')
  }

  /** What has gone wrong since the last look, and what is wrong with that which lies on top once all is there. */
  async function look() {
    await settle()
    const found = faults.splice(0)
    const area = top()
    const isInFrame = document.querySelector('#content') || location.pathname === '/accept-invite'
    if (!area || !isInFrame) return [...found, `no screen: ${textOf(document.body).slice(0, 200)}`]
    if (textOf(area).length < 3) found.push('nothing to be seen')
    // What couldn't be loaded offers to try again. Without a button it's a hint about what was typed.
    for (const alert of area.querySelectorAll('[role=alert]:has(button)')) found.push(`alert: ${alert.textContent}`)
    const isWindow = area.matches('[data-window]')
    // A window's first part is the one that scrolls.
    const parts = [document.documentElement, area, ...(isWindow ? [...area.children].slice(0, 1) : [])]
    const excess = Math.max(...parts.map((part) => part.scrollWidth - part.clientWidth))
    if (excess > 1) found.push(`${excess} px wider than its place`)
    // It isn't meant to scroll itself, but the way to something below its edge would push it.
    const below = area.scrollHeight - area.clientHeight
    if (isWindow && below > 1) found.push(`a window with ${below} px below its edge`)
    // The screen itself would scroll to it, past all that is seen, once that part is long enough.
    const loose = [...area.querySelectorAll('*')].find(isLoose)
    if (loose) found.push(`not held by the part that scrolls around it, which lacks "relative": ${loose.outerHTML}`)
    const heading = isWindow && area.querySelector('h1, h2')
    if (heading && !isInSight(heading, area)) found.push('a window without its heading')
    return found
  }

  /**
   * Whether it is placed by something outside of the part that scrolls around it, as hidden texts may be.
   * @param {Element} element
   */
  function isLoose(element) {
    if (!(element instanceof HTMLElement) || getComputedStyle(element).position !== 'absolute') return false
    const holder = element.offsetParent
    let part = element.parentElement
    while (part && part !== holder && !/auto|scroll/.test(getComputedStyle(part).overflowY)) part = part.parentElement
    return !!holder && part !== holder
  }

  /**
   * Whether nothing lies over the middle of it, and its window reaches so far.
   * @param {Element} element
   * @param {Element} area
   */
  function isInSight(element, area) {
    const { x, y } = middleOf(element)
    return area.contains(document.elementFromPoint(x, y))
  }

  /** @param {Element} element */
  function middleOf(element) {
    const { left, top, width, height } = element.getBoundingClientRect()
    return { x: left + width / 2, y: top + height / 2 }
  }

  /** Where the page is, to tell later whether a press has led away or opened something. */
  const place = () => ({ path: location.pathname, layers: layers().length })

  /**
   * The next control of the screen, or of a menu over it, that isn't among those pressed. Windows are only looked at.
   * @param {ReturnType<typeof place>} start
   * @param {string[]} pressed
   */
  function findControl(start, pressed) {
    const now = place()
    const isElsewhere = now.path !== start.path
    const isCovered = now.layers > start.layers
    if (isElsewhere || (isCovered && !top()?.matches('[role=menu]'))) return { isElsewhere, isCovered }
    const controls = [...(top()?.querySelectorAll(CONTROLS) ?? [])]
      .filter((one) => isShown(one) && !one.matches(':disabled, [aria-disabled=true], [data-disabled]'))
      .filter((one) => !one.closest(FURTHER_ROWS))
      .map((element) => ({ element, name: nameOf(element) }))
      .filter(({ name }) => !pressed.includes(name))
    const [next] = controls
    next?.element.scrollIntoView({ block: 'center' })
    return {
      isElsewhere,
      isCovered,
      next: next && { name: next.name, ...middleOf(next.element) },
      hasMore: controls.some(({ name }) => name !== next?.name),
    }
  }

  /** @param {Element} element */
  function nameOf(element) {
    const name = element.getAttribute('aria-label') ?? element.textContent ?? ''
    return `"${name.trim().replace(/\d+/g, '#').slice(0, 60)}"`
  }

  /**
   * Where something stands, once it is there.
   * @param {string} selector
   */
  async function find(selector) {
    for (const end = performance.now() + 45_000; performance.now() < end; await pause(100)) {
      const found = [...document.querySelectorAll(selector)].find(isShown)
      if (found) return middleOf(found)
    }
    throw new Error(`There is no ${selector}`)
  }

  Object.assign(window, { inPage: { look, place, findControl, find } })
})()
