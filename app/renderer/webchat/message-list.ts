import { formatTimestamp } from './format-timestamp'
import type { WebchatMessage } from './protocol'

/** Renders the messages of the conversation. Rendered messages aren't rendered again. */
export function createMessageList(list: HTMLElement, avatar: HTMLTemplateElement) {
  const rendered = new Map<string, { raw: unknown; time: HTMLTimeElement }>()
  let lastSide = ''
  let locale = 'vi-VN'

  function clearMessages() {
    list.replaceChildren()
    rendered.clear()
    lastSide = ''
  }

  function appendMessage({ id, role, content, created_at }: WebchatMessage) {
    const side = role === 'visitor' ? 'visitor' : 'agent'
    const isGrouped = side === lastSide
    lastSide = side

    const row = document.createElement('div')
    row.className = isGrouped ? `row ${side} grouped` : `row ${side}`
    row.dataset.id = id
    if (side === 'agent') row.append(createAssistantAvatar(isGrouped))
    const bubble = document.createElement('p')
    bubble.textContent = content
    const time = document.createElement('time')
    row.append(bubble, time)
    list.append(row)
    rendered.set(id, { raw: created_at, time })
    writeTime(time, created_at)
  }

  /** The shop's avatar, shown for the first message of a group. The others get an empty one, to be aligned. */
  function createAssistantAvatar(isSpacer: boolean): Node {
    const element = avatar.content.cloneNode(true) as DocumentFragment
    if (isSpacer) element.firstElementChild?.replaceChildren()
    return element
  }

  function writeTime(time: HTMLTimeElement, raw: unknown) {
    const stamp = formatTimestamp(raw, locale)
    time.hidden = !stamp
    time.dateTime = stamp?.iso ?? ''
    time.textContent = stamp?.label ?? ''
  }

  return {
    isEmpty: () => rendered.size === 0,

    /** Adds new messages. If a known one is missing, this is another conversation: all are rendered from scratch. */
    show(messages: WebchatMessage[]): { hasGrown: boolean } {
      const usable = messages.filter((one) => one?.id && typeof one.id === 'string' && typeof one.content === 'string')
      const ids = new Set(usable.map(({ id }) => id))
      if ([...rendered.keys()].some((id) => !ids.has(id))) clearMessages()
      const before = rendered.size
      for (const message of usable) if (!rendered.has(message.id)) appendMessage(message)
      return { hasGrown: rendered.size > before }
    },

    refreshTimestamps(newLocale: string) {
      locale = newLocale
      for (const { raw, time } of rendered.values()) writeTime(time, raw)
    },
  }
}
