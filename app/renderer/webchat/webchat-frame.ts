import { contrastInk, DARK_INK, isBrandColor } from './brand-color'
import { FRAME_TEXTS } from './frame-texts'
import { createMessageList } from './message-list'
import {
  byteLength,
  type FromFrame,
  type ToFrame,
  type WebchatConfig,
  type WebchatMessage,
  type WebchatSettings,
} from './protocol'

// The chat in the loader's iframe. It sends no requests and stores nothing: the loader provides all data.
const host = hostOrigin()
if (host && window.parent !== window) start(host)

/** The origin of the customer's page, which the loader adds to the URL. */
function hostOrigin(): string | undefined {
  try {
    const { origin } = new URL(decodeURIComponent(location.hash.slice(1)))
    return /^https?:/.test(origin) ? origin : undefined
  } catch {
    return undefined
  }
}

function start(host: string) {
  const name = byId('name')
  const status = byId('status')
  const statusText = byId('status-text')
  const dot = byId('presence-dot')
  const close = byId('close')
  const errorBanner = byId('error-banner')
  const retry = byId('retry')
  const view = byId('messages')
  const greetingCard = byId('greeting-card')
  const greetingBanner = byId('greeting-banner')
  const notice = byId('composer-notice')
  const input = byId<HTMLTextAreaElement>('input')
  const sendButton = byId<HTMLButtonElement>('send')
  const list = createMessageList(byId('message-list'), byId<HTMLTemplateElement>('assistant-avatar'))

  let labels = FRAME_TEXTS.vi
  let settings: WebchatSettings | undefined
  let greeting = ''
  let state: 'loading' | 'ready' | 'error' = 'loading'
  let isLoaded = false
  let isAtEnd = true
  /** Whether the input gets the focus: only on wide screens, since a phone would show its keyboard. */
  let focusesInput = false

  addEventListener('message', ({ origin, source, data }: MessageEvent<ToFrame | null>) => {
    if (origin !== host || source !== window.parent || !data) return
    if (data.type === 'layout') applyLayout(data.data)
    if (data.type === 'config') applyConfig(data.data)
    if (data.type === 'status') {
      setStatus(data.data)
      syncComposerState()
    }
    if (data.type === 'messages') showMessages(data.data)
  })
  addEventListener('keydown', (event) => {
    // During an IME composition, Escape cancels the composition.
    if (event.key === 'Escape' && !isComposing(event)) emit({ type: 'close' })
  })
  close.addEventListener('click', () => emit({ type: 'close' }))
  retry.addEventListener('click', () => {
    setStatus('loading')
    emit({ type: 'retry' })
    // The retry button is hidden now.
    moveFocus()
  })
  input.addEventListener('input', () => {
    showNotice('')
    resizeInput()
    syncComposerState()
  })
  input.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' || event.shiftKey || isComposing(event)) return
    event.preventDefault()
    submit()
  })
  byId('composer').addEventListener('submit', (event) => {
    event.preventDefault()
    submit()
  })
  // Makes the messages scrollable by keyboard in every browser.
  view.tabIndex = 0
  view.addEventListener('scroll', () => {
    isAtEnd = view.scrollHeight - view.scrollTop - view.clientHeight <= 48
  })
  // A notice or a long draft reduces the height of the messages. Stay at the end if the visitor was there.
  new ResizeObserver(() => isAtEnd && scrollToEnd()).observe(view)
  emit({ type: 'ready' })

  function emit(message: FromFrame) {
    window.parent.postMessage(message, host)
  }

  /** Called when the chat opens and when its size changes. */
  function applyLayout({ mobile, open }: { mobile: boolean; open: boolean }) {
    document.body.classList.toggle('narrow', mobile)
    if (!open) return
    resizeInput()
    scrollToEnd()
    focusesInput = !mobile
    if (focusesInput || isFocusAvailable()) moveFocus()
  }

  function applyConfig(config: WebchatConfig & { lang?: string }) {
    const language = config.lang === 'en' ? 'en' : 'vi'
    labels = FRAME_TEXTS[language]
    settings = config.settings
    name.textContent = document.title = textOf(config.display_name) || labels.title
    greeting = textOf(config.greeting)
    if (isBrandColor(config.primary_color)) applyBrandColor(config.primary_color)
    applyLabels(language)
    syncComposerState()
    if (focusesInput && isFocusAvailable()) moveFocus()
  }

  function applyLabels(language: 'en' | 'vi') {
    document.documentElement.lang = language
    byId('error-text').textContent = labels.errorBanner
    retry.textContent = labels.retry
    label(sendButton, labels.send)
    label(close, labels.close)
    input.placeholder = labels.placeholder
    input.setAttribute('aria-label', labels.message)
    setStatus(state)
    list.refreshTimestamps(language === 'en' ? 'en-US' : 'vi-VN')
  }

  function setStatus(given: string) {
    state = given === 'ready' || given === 'error' ? given : 'loading'
    if (state !== 'loading') finishLoading()
    status.dataset.state = dot.dataset.state = state
    setText(statusText, labels[state])
    errorBanner.hidden = state !== 'error'
    updateGreetingView()
  }

  /** Called with the first response, successful or not. The loading state isn't shown again after that. */
  function finishLoading() {
    isLoaded = true
    byId('skeleton').hidden = true
  }

  function showMessages(messages: WebchatMessage[]) {
    finishLoading()
    const isFollowing = isAtEnd || list.isEmpty()
    const { hasGrown } = list.show(messages)
    updateGreetingView()
    if (hasGrown && isFollowing) scrollToEnd()
  }

  function updateGreetingView() {
    setText(byId('greeting-title'), labels.emptyTitle)
    setText(byId('greeting-text'), greeting || labels.emptyBody)
    setText(greetingBanner, greeting)
    greetingCard.hidden = !isLoaded || !list.isEmpty()
    greetingBanner.hidden = !isLoaded || list.isEmpty() || !greeting
  }

  function scrollToEnd() {
    view.scrollTop = view.scrollHeight
  }

  function syncComposerState() {
    input.disabled = !settings
    sendButton.disabled = !settings || !input.value.trim()
  }

  /**
   * Focuses the input or, on phones, the name: the keyboard would cover the messages. If the focus is elsewhere on the
   * customer's page, it stays there until the visitor returns to the chat.
   */
  function moveFocus() {
    if (!document.hasFocus()) addEventListener('focus', moveFocus, { once: true })
    else if (focusesInput && !input.disabled) input.focus()
    else name.focus()
  }

  function isFocusAvailable(): boolean {
    return document.activeElement === document.body || document.activeElement === name
  }

  /** Adjusts the height to the text, up to the maximum in the stylesheet. */
  function resizeInput() {
    input.style.height = 'auto'
    input.style.height = `${input.scrollHeight}px`
  }

  function showNotice(text: string) {
    notice.textContent = text
    notice.hidden = !text
  }

  function submit() {
    const content = input.value.trim()
    if (!content || !settings) return
    if (byteLength(content) > settings.message_max_bytes) return showNotice(labels.tooLong)
    showNotice('')
    emit({ type: 'send', content })
    input.value = ''
    resizeInput()
    syncComposerState()
    input.focus()
  }
}

/** Sets the brand colour and the tones derived from it as CSS variables. */
function applyBrandColor(color: string) {
  const ink = contrastInk(color)
  const isDark = ink === DARK_INK
  const tones = {
    brand: color,
    ink,
    'ink-muted': ink + (isDark ? 'b8' : 'd6'),
    'avatar-fill': ink + (isDark ? '1a' : '2e'),
    'avatar-border': ink + (isDark ? '29' : '47'),
    hover: ink + (isDark ? '17' : '29'),
    'brand-soft': `${color}1a`,
    'focus-ring': `${color}38`,
  }
  for (const [tone, value] of Object.entries(tones)) document.documentElement.style.setProperty(`--${tone}`, value)
}

/** Whether the key belongs to an IME composition. Some browsers only indicate it by the key code 229. */
function isComposing(event: KeyboardEvent): boolean {
  return event.isComposing || event.keyCode === 229
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value.trim() : ''
}

/** Only changes the text if it differs. Otherwise screen readers would announce it again with every cycle. */
function setText(element: HTMLElement, text: string) {
  if (element.textContent !== text) element.textContent = text
}

function label(button: HTMLElement, text: string) {
  button.title = text
  button.setAttribute('aria-label', text)
}

function byId<Kind extends HTMLElement = HTMLElement>(id: string): Kind {
  return document.getElementById(id) as Kind
}
