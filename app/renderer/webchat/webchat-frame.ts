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

// The chat within the loader's frame. It asks no server and keeps nothing: the loader tells it everything.
const host = hostOrigin()
if (host && window.parent !== window) start(host)

/** The customer's page, as the loader has written it into the address. */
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
  let isSettled = false
  let isAtEnd = true
  /** The chat stands open on a wide screen, where the keyboard belongs into its field. */
  let wantsField = false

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
    // An input method takes its own Escape.
    if (event.key === 'Escape' && !isComposing(event)) emit({ type: 'close' })
  })
  close.addEventListener('click', () => emit({ type: 'close' }))
  retry.addEventListener('click', () => {
    setStatus('loading')
    emit({ type: 'retry' })
    // The button has gone.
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
  // So that the keyboard can scroll it in every browser.
  view.tabIndex = 0
  view.addEventListener('scroll', () => {
    isAtEnd = view.scrollHeight - view.scrollTop - view.clientHeight <= 48
  })
  // A notice or a long draft takes room from the conversation. Who reads its end goes on reading it.
  new ResizeObserver(() => isAtEnd && scrollToEnd()).observe(view)
  emit({ type: 'ready' })

  function emit(message: FromFrame) {
    window.parent.postMessage(message, host)
  }

  /** Comes when the chat opens, and when the room for it changes. */
  function applyLayout({ mobile, open }: { mobile: boolean; open: boolean }) {
    document.body.classList.toggle('narrow', mobile)
    if (!open) return
    resizeInput()
    scrollToEnd()
    wantsField = !mobile
    if (wantsField || isFocusFree()) moveFocus()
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
    if (wantsField && isFocusFree()) moveFocus()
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
    if (state !== 'loading') settle()
    status.dataset.state = dot.dataset.state = state
    write(statusText, labels[state])
    errorBanner.hidden = state !== 'error'
    updateGreetingView()
  }

  /** The first word from the server, good or bad, ends the waiting for good. */
  function settle() {
    isSettled = true
    byId('skeleton').hidden = true
  }

  function showMessages(messages: WebchatMessage[]) {
    settle()
    const isFollowing = isAtEnd || list.isEmpty()
    const { hasGrown } = list.show(messages)
    updateGreetingView()
    if (hasGrown && isFollowing) scrollToEnd()
  }

  function updateGreetingView() {
    write(byId('greeting-title'), labels.emptyTitle)
    write(byId('greeting-text'), greeting || labels.emptyBody)
    write(greetingBanner, greeting)
    greetingCard.hidden = !isSettled || !list.isEmpty()
    greetingBanner.hidden = !isSettled || list.isEmpty() || !greeting
  }

  function scrollToEnd() {
    view.scrollTop = view.scrollHeight
  }

  function syncComposerState() {
    input.disabled = !settings
    sendButton.disabled = !settings || !input.value.trim()
  }

  /**
   * On a phone the field would bring up the keyboard before anybody has read a word. Who writes elsewhere on the page
   * isn't torn away: the chat waits until the focus comes to it.
   */
  function moveFocus() {
    if (!document.hasFocus()) addEventListener('focus', moveFocus, { once: true })
    else if (wantsField && !input.disabled) input.focus()
    else name.focus()
  }

  function isFocusFree(): boolean {
    return document.activeElement === document.body || document.activeElement === name
  }

  /** As high as its text, up to the limit that the styles set. */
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

/** Sets the brand's colour and the tones that follow from it. */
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

/** An input method has its own use for this key; some browsers tell it only by the code 229. */
function isComposing(event: KeyboardEvent): boolean {
  return event.isComposing || event.keyCode === 229
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value.trim() : ''
}

/** Touches a text only when it changes: screen readers would say it again with every cycle. */
function write(element: HTMLElement, text: string) {
  if (element.textContent !== text) element.textContent = text
}

function label(button: HTMLElement, text: string) {
  button.title = text
  button.setAttribute('aria-label', text)
}

function byId<Kind extends HTMLElement = HTMLElement>(id: string): Kind {
  return document.getElementById(id) as Kind
}
