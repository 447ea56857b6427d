import { contrastInk, DEFAULT_BRAND_COLOR, isBrandColor } from './brand-color'
import type { ToFrame, WebchatConfig } from './protocol'
import css from './widget.css?inline'

const TEXTS = {
  en: { title: 'Customer support', open: 'Open customer support chat', close: 'Minimize chat' },
  vi: { title: 'Trò chuyện hỗ trợ', open: 'Mở trò chuyện hỗ trợ', close: 'Thu nhỏ trò chuyện' },
}

/** Creates the button in the corner of the page and the iframe with the chat that it opens. */
export function createWidget(container: HTMLElement, origin: string, channel: string, language: keyof typeof TEXTS) {
  const texts = TEXTS[language]
  const { visualViewport } = window
  let isOpen = false
  /** Set when the frame reports that it is ready. Until then it may be empty or show an error page of the browser. */
  let isReady = false
  let hasFailed = false
  let lastLayout = ''

  const frame = document.createElement('iframe')
  frame.className = 'frame'
  frame.src = `${origin}/webchat-frame.html?channel=${channel}#${encodeURIComponent(location.origin)}`
  frame.title = texts.title
  frame.allow = 'clipboard-write'
  // Hidden until the chat is opened, so that it needs no layout.
  frame.hidden = true
  frame.addEventListener('load', () => setTimeout(checkFrame, 3000))

  const launcher = document.createElement('button')
  launcher.type = 'button'
  launcher.addEventListener('click', () => toggle(!isOpen))
  launcher.addEventListener('keydown', ({ key }) => key === 'Escape' && isOpen && toggle(false))

  const stage = document.createElement('div')
  // Screen readers need it if the page is in another language.
  stage.lang = language
  stage.append(frame, launcher)
  const host = document.createElement('tavelmir-webchat')
  host.style.setProperty('display', 'contents', 'important')
  host.attachShadow({ mode: 'open' }).append(stage)
  addStyles(host.shadowRoot as ShadowRoot)
  renderLauncherStyle(DEFAULT_BRAND_COLOR)
  renderLauncherAppearance()
  container.append(host)

  addEventListener('resize', applyLayout)
  visualViewport?.addEventListener('resize', applyLayout)
  visualViewport?.addEventListener('scroll', applyLayout)

  function renderLauncherStyle(color: string) {
    launcher.style.setProperty('--webchat-brand', color)
    launcher.style.setProperty('--webchat-ink', contrastInk(color))
  }

  function renderLauncherAppearance() {
    launcher.className = isOpen && !isReady ? 'launcher waiting' : 'launcher'
    launcher.setAttribute('aria-expanded', String(isOpen))
    launcher.title = isOpen ? texts.close : texts.open
    launcher.setAttribute('aria-label', launcher.title)
    launcher.replaceChildren(isOpen ? createMinimizeIcon() : createChatIcon())
  }

  /**
   * Shows or hides the chat. Its position is set in the stylesheet, so that the page needn't be measured while it
   * loads. Only the area that a phone's keyboard leaves free is set here.
   */
  function applyLayout() {
    if (!host.isConnected) return
    const isShown = isOpen && isReady
    const isOpening = isShown && frame.hidden
    frame.hidden = !isShown
    if (!isShown) return
    const mobile = isMobileViewport()
    const { style } = frame
    style.top = style.height = ''
    if (mobile && visualViewport) {
      style.top = `${Math.max(0, Math.round(visualViewport.offsetTop))}px`
      style.height = `${Math.max(240, Math.round(visualViewport.height))}px`
    }
    // While a slow frame was loading, the visitor may have moved the focus to another element of the page.
    if (isOpening && [null, document.body, host].includes(document.activeElement as HTMLElement | null))
      frame.focus({ preventScroll: true })
    // The chat responds by scrolling to its end and focusing its input, so only report actual changes.
    const layout = `${mobile} ${style.height}`
    if (isOpening || layout !== lastLayout) emit({ type: 'layout', data: { mobile, open: true } })
    lastLayout = layout
  }

  function toggle(open: boolean) {
    isOpen = open
    renderLauncherAppearance()
    applyLayout()
    if (!open) launcher.focus({ preventScroll: true })
    else if (hasFailed) reloadFrame()
  }

  function emit(message: ToFrame) {
    if (isReady) frame.contentWindow?.postMessage(message, origin)
  }

  /** Reloads a frame that failed to load, for example offline. If the chat is closed, this waits until it is opened. */
  function checkFrame() {
    hasFailed = !isReady
    if (hasFailed && isOpen) reloadFrame()
  }

  function reloadFrame() {
    hasFailed = false
    frame.remove()
    stage.prepend(frame)
  }

  return {
    emit,
    toggle,
    isPresent: () => host.isConnected,
    isFrame: (source: unknown) => source !== null && source === frame.contentWindow,
    welcomeFrame() {
      isReady = true
      hasFailed = false
      lastLayout = ''
      renderLauncherAppearance()
      applyLayout()
    },
    applyConfig({ primary_color, display_name }: WebchatConfig) {
      if (isBrandColor(primary_color)) renderLauncherStyle(primary_color)
      frame.title = display_name?.trim() || frame.title
    },
  }
}

function isMobileViewport(): boolean {
  return innerWidth <= 480
}

/** Adds the styles as a constructed stylesheet, because the page's content security policy may forbid `<style>`. */
function addStyles(root: ShadowRoot) {
  try {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(css)
    root.adoptedStyleSheets = [sheet]
  } catch {
    const style = document.createElement('style')
    style.textContent = css
    root.append(style)
  }
}

function createChatIcon(): SVGElement {
  return createIcon({
    bubble:
      'M12 3.2c-5.5 0-10 3.7-10 8.3 0 2.6 1.4 4.9 3.6 6.4-.1 1-.5 2-1.2 2.8-.3.3 0 .8.4.7 1.9-.2 3.4-.8 4.7-1.8.8.1 1.6.2 2.5.2 5.5 0 10-3.7 10-8.3s-4.5-8.3-10-8.3Z',
    dots: 'M7.6 11.6h0M12 11.6h0M16.4 11.6h0',
  })
}

function createMinimizeIcon(): SVGElement {
  return createIcon({ arrow: 'm6 9.5 6 6 6-6' })
}

/** Creates an SVG icon. The path names are used as classes. `innerHTML` isn't used, because many sites forbid it. */
function createIcon(paths: Record<string, string>): SVGElement {
  const icon = document.createElementNS(SVG, 'svg')
  icon.setAttribute('viewBox', '0 0 24 24')
  icon.setAttribute('aria-hidden', 'true')
  for (const [name, outline] of Object.entries(paths)) {
    const path = document.createElementNS(SVG, 'path')
    path.setAttribute('class', name)
    path.setAttribute('d', outline)
    icon.append(path)
  }
  return icon
}

const SVG = 'http://www.w3.org/2000/svg'
