import { followConversation } from './conversation'
import type { FromFrame } from './protocol'
import { createWidget } from './widget'

// The one line that a shop puts into its pages: <script src="…/webchat-loader.js" data-channel="…" defer></script>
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
    // Pasted twice, or run again by a site that swaps its pages without loading them.
    if (found.shadowRoot) return
    // Such a site goes back to a copy of its page, and of the widget that leaves only an empty shell.
    found.remove()
  }
  const widgetOrigin = new URL(src).origin
  const address = `${apiOrigin ? new URL(apiOrigin).origin : widgetOrigin}/public/webchat/${channel}/`
  // A site that swaps the bodies of its pages runs what stands in their heads only once.
  const home = document.head.contains(snippet) ? document.documentElement : document.body
  const widget = createWidget(home, widgetOrigin, channel, lang === 'en' ? 'en' : 'vi')
  const conversation = followConversation({
    address,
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
      // A frame that the browser has loaded anew has forgotten everything.
      conversation.tellConfig()
      conversation.cycle()
    }
    if (data.type === 'send') conversation.send(data.content)
    if (data.type === 'retry') conversation.cycle()
    if (data.type === 'close') widget.toggle(false)
  })
  addEventListener('pagehide', conversation.stop)
  // A phone may end a page in the background without another word.
  document.addEventListener('visibilitychange', () => document.hidden && conversation.keep())
  addEventListener('pageshow', ({ persisted }) => persisted && conversation.resume())
}
