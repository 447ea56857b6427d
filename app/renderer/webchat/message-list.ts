import { formatTimestamp } from './format-timestamp'
import type { WebchatMessage } from './protocol'

/** The conversation as rows. What is drawn once stays as it is. */
export function createMessageList(list: HTMLElement, avatar: HTMLTemplateElement) {
  const drawn = new Map<string, { raw: unknown; time: HTMLTimeElement }>()
  let lastSide = ''
  let locale = 'vi-VN'

  function clearMessages() {
    list.replaceChildren()
    drawn.clear()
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
    drawn.set(id, { raw: created_at, time })
    writeTime(time, created_at)
  }

  /** The shop's sign beside its first message in a row; the others keep its place free. */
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
    isEmpty: () => drawn.size === 0,

    /** Draws what is new; all of it anew when something has gone, for then it is another conversation. */
    show(messages: WebchatMessage[]): { hasGrown: boolean } {
      const usable = messages.filter((one) => one?.id && typeof one.id === 'string' && typeof one.content === 'string')
      const ids = new Set(usable.map(({ id }) => id))
      if ([...drawn.keys()].some((id) => !ids.has(id))) clearMessages()
      const before = drawn.size
      for (const message of usable) if (!drawn.has(message.id)) appendMessage(message)
      return { hasGrown: drawn.size > before }
    },

    refreshTimestamps(newLocale: string) {
      locale = newLocale
      for (const { raw, time } of drawn.values()) writeTime(time, raw)
    },
  }
}
