/**
 * The first script of each page that `npm run browsers` opens. It collects errors, and provides `inPage` to check what
 * is on the screen.
 */
;(() => {
  const CONTROLS = 'button, summary, [role=tab], [role=menuitem], [role=combobox]'
  const LAYERS = '[data-open]:is([role=dialog], [role=alertdialog], [role=menu]), [data-open][data-side] [role=listbox]'
  /** The rows of a list are similar, so only the first two are checked. */
  const FURTHER_ROWS = ':is(li, tr, [role=row], [role=listitem]):nth-child(n + 3)'
  /** @type {string[]} */
  const errors = []

  addEventListener('unhandledrejection', ({ reason }) => report('unhandled', reason))
  addEventListener('securitypolicyviolation', (event) =>
    report('forbidden', `${event.violatedDirective} ${event.blockedURI}`),
  )
  addEventListener('error', handleError, true)
  for (const level of /** @type {const} */ (['error', 'warn'])) {
    const write = console[level]
    console[level] = (...values) => {
      report(`console.${level}`, values.map((value) => value?.message ?? value).join(' '))
      write.apply(console, values)
    }
  }

  /** @param {Event} event */
  function handleError(event) {
    if (event instanceof ErrorEvent) {
      // This error only means that some changes of size are reported in the next frame.
      if (!event.message.startsWith('ResizeObserver loop')) report('error', event.error ?? event.message)
      return
    }
    const target = /** @type {HTMLElement} */ (event.target)
    // Firefox also reports preloaded modules that it already has. Which audio and video formats work depends on the
    // machine.
    if (target.matches('[rel=modulepreload], video, audio, source')) return
    report('not loaded', target.getAttribute('src') ?? target.getAttribute('href'))
  }

  /**
   * @param {string} kind
   * @param {unknown} what
   */
  function report(kind, what) {
    const text = what instanceof Error ? `${what.message} (${what.stack?.split('\n').slice(0, 3).join(' < ')})` : what
    errors.push(`${kind}: ${String(text).slice(0, 400)}`)
  }

  /** @param {Element} element */
  const isShown = (element) => element.checkVisibility({ visibilityProperty: true })
  const layers = () => [...document.querySelectorAll(LAYERS)].filter(isShown)
  /** The topmost layer: the dialog or menu that was opened last, or else the screen. */
  const topLayer = () => /** @type {HTMLElement | null} */ (layers().at(-1) ?? document.querySelector('main'))
  const isLoading = () => !topLayer() || !!document.querySelector('div.animate-pulse')
  const isMoving = () => document.getAnimations().some((one) => one instanceof CSSTransition)

  /** @param {HTMLElement | null} element */
  // biome-ignore lint/performance/useDomNodeTextContent: hidden text must not count
  const textOf = (element) => element?.innerText.trim() ?? ''

  /** @param {number} milliseconds */
  const wait = (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds))

  /**
   * Waits until nothing is loading or moving and the text was the same at three checks in a row. While there is no
   * text, it waits longer, because the content may still be loading. Changing numbers, such as timers, are ignored.
   */
  async function waitUntilStable() {
    const end = performance.now() + 45_000
    let before = ''
    for (let same = 0; same < (before ? 2 : 40) && performance.now() < end; ) {
      await wait(150)
      const text = textOf(topLayer()).replace(/\d+/g, '')
      same = text === before && !isLoading() && !isMoving() ? same + 1 : 0
      before = text
    }
    if (isLoading()) report('late', 'still loading')
  }

  /**
   * Waits until everything is loaded. Returns the errors since the last call, and what is wrong with the topmost layer.
   */
  async function findErrors() {
    await waitUntilStable()
    const found = errors.splice(0)
    const area = topLayer()
    const hasScreen = document.querySelector('#content') || location.pathname === '/accept-invite'
    if (!area || !hasScreen) return [...found, `no screen: ${textOf(document.body).slice(0, 200)}`]
    if (textOf(area).length < 3) found.push('there is no text')
    // An alert with a button reports a failed request and offers a retry. Without a button it is about the user's
    // input.
    for (const alert of area.querySelectorAll('[role=alert]:has(button)')) found.push(`alert: ${alert.textContent}`)
    const isDialog = area.matches('[data-dialog]')
    // The first child of a dialog is the element that scrolls.
    const parts = [document.documentElement, area, ...(isDialog ? [...area.children].slice(0, 1) : [])]
    const excess = Math.max(...parts.map((part) => part.scrollWidth - part.clientWidth))
    if (excess > 1) found.push(`${excess} px wider than its container`)
    // A dialog itself must not scroll, but focusing an element below its edge would scroll it.
    const below = area.scrollHeight - area.clientHeight
    if (isDialog && below > 1) found.push(`a dialog with ${below} px below its edge`)
    // Focusing an element outside of its scroll container could scroll the whole screen out of view.
    const misplaced = [...area.querySelectorAll('*')].find(escapesScroller)
    if (misplaced)
      found.push(`positioned outside of its scroll container, which lacks "relative": ${misplaced.outerHTML}`)
    const heading = isDialog && area.querySelector('h1, h2')
    if (heading && !isCenterVisible(heading, area)) found.push('a dialog whose heading is not visible')
    return found
  }

  /**
   * Whether an element is positioned relative to an ancestor outside of its scroll container, as can happen to visually
   * hidden texts.
   * @param {Element} element
   */
  function escapesScroller(element) {
    if (!(element instanceof HTMLElement) || getComputedStyle(element).position !== 'absolute') return false
    const container = element.offsetParent
    let part = element.parentElement
    while (part && part !== container && !/auto|scroll/.test(getComputedStyle(part).overflowY))
      part = part.parentElement
    return !!container && part !== container
  }

  /**
   * Whether the centre of an element is visible, and not covered or outside of its dialog.
   * @param {Element} element
   * @param {Element} area
   */
  function isCenterVisible(element, area) {
    const { x, y } = centerOf(element)
    return area.contains(document.elementFromPoint(x, y))
  }

  /** @param {Element} element */
  function centerOf(element) {
    const { left, top, width, height } = element.getBoundingClientRect()
    return { x: left + width / 2, y: top + height / 2 }
  }

  /** The current path and the number of open layers. A later comparison shows whether a click has changed them. */
  const currentState = () => ({ path: location.pathname, layers: layers().length })

  /**
   * Finds the next control of the screen, or of a menu over it, that hasn't been clicked. Controls in dialogs aren't
   * clicked.
   * @param {ReturnType<typeof currentState>} start
   * @param {string[]} clicked
   */
  function findControl(start, clicked) {
    const current = currentState()
    const isElsewhere = current.path !== start.path
    const isCovered = current.layers > start.layers
    if (isElsewhere || (isCovered && !topLayer()?.matches('[role=menu]'))) return { isElsewhere, isCovered }
    const controls = [...(topLayer()?.querySelectorAll(CONTROLS) ?? [])]
      .filter((one) => isShown(one) && !one.matches(':disabled, [aria-disabled=true], [data-disabled]'))
      .filter((one) => !one.closest(FURTHER_ROWS))
      .map((element) => ({ element, name: nameOf(element) }))
      .filter(({ name }) => !clicked.includes(name))
    const [next] = controls
    next?.element.scrollIntoView({ block: 'center' })
    return {
      isElsewhere,
      isCovered,
      next: next && { name: next.name, ...centerOf(next.element) },
      hasMore: controls.some(({ name }) => name !== next?.name),
    }
  }

  /** @param {Element} element */
  function nameOf(element) {
    const name = element.getAttribute('aria-label') ?? element.textContent ?? ''
    return `"${name.trim().replace(/\d+/g, '#').slice(0, 60)}"`
  }

  /**
   * Waits for a visible element and returns its position.
   * @param {string} selector
   */
  async function findElement(selector) {
    for (const end = performance.now() + 45_000; performance.now() < end; await wait(100)) {
      const found = [...document.querySelectorAll(selector)].find(isShown)
      if (found) return centerOf(found)
    }
    throw new Error(`There is no ${selector}`)
  }

  Object.assign(window, { inPage: { currentState, findControl, findElement, findErrors } })
})()
