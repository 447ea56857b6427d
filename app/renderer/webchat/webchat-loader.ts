import { followConversation } from './conversation'
import type { FromFrame } from './protocol'
import { createWidget } from './widget'

// Shops add one line to their pages: <script src="…/webchat-loader.js" data-channel="…" defer></script>
const snippet = document.currentScript as HTMLScriptElement | null
const channel = snippet?.dataset.channel ?? ''
if (snippet && /^[\da-f-]{36}$/i.test(channel)) {
  if (document.body) start(snippet)
  else addEventListener('DOMContentLoaded', () => start(snippet))
}

function start(snippet: HTMLScriptElement) {
  const { src, dataset } = snippet
  const { apiOrigin, lang } = dataset
  for (const found of document.querySelectorAll('tavelmir-webchat')) {
    // The script was added twice, or a site that replaces its content without loading pages ran it again.
    if (found.shadowRoot) return
    // Such a site may restore a copy of its HTML, which contains the widget's element without its shadow root.
    found.remove()
  }
  const widgetOrigin = new URL(src).origin
  const apiUrl = `${apiOrigin ? new URL(apiOrigin).origin : widgetOrigin}/public/webchat/${channel}/`
  // Scripts in the head don't run again when a site replaces its body, so their widget must not be part of the body.
  const container = document.head.contains(snippet) ? document.documentElement : document.body
  const widget = createWidget(container, widgetOrigin, channel, lang === 'en' ? 'en' : 'vi')
  const conversation = followConversation({
    apiUrl,
    storageKey: `tavelmir:webchat:${widgetOrigin}:${channel}`,
    lang,
    emit: widget.emit,
    onConfig: widget.applyConfig,
    isPresent: widget.isPresent,
  })

  addEventListener('message', ({ origin, source, data }: MessageEvent<FromFrame | null>) => {
    if (origin !== widgetOrigin || !data || !widget.isFrame(source)) return
    if (data.type === 'ready') {
      widget.welcomeFrame()
      // The browser may have reloaded the frame, which then has lost its state.
      conversation.emitConfig()
      conversation.cycle()
    }
    if (data.type === 'send') conversation.send(data.content)
    if (data.type === 'retry') conversation.cycle()
    if (data.type === 'close') widget.toggle(false)
  })
  addEventListener('pagehide', conversation.stop)
  // Phones may terminate a page in the background without a `pagehide` event.
  document.addEventListener('visibilitychange', () => document.hidden && conversation.storeUnsent())
  addEventListener('pageshow', ({ persisted }) => persisted && conversation.resume())
}
