import type { Page } from '@playwright/test'
import type { ChatHistoryMessage } from '../app/renderer/chat/chat-message'
import { chatPath } from '../app/renderer/foundation/routes'
import { CARE_KEY, OPERATIONS_KEY } from '../backend/samples/conversations'
import type { LocalBackend } from '../backend/server'

/** The paths of two sample conversations: a long one with all kinds of messages, and a short one. */
export const OPERATIONS = chatPath(OPERATIONS_KEY)
export const CARE = chatPath(CARE_KEY)

export const timeline = (page: Page) => page.getByRole('region', { name: 'Messages' })
export const messageField = (page: Page) => page.getByRole('textbox', { name: 'Send a message' })

export async function sendMessage(page: Page, text: string) {
  await messageField(page).fill(text)
  await messageField(page).press('Enter')
}

/** Opens a conversation with these messages. By default, a message is an empty one from the assistant. */
export async function openConversation(page: Page, backend: LocalBackend, messages: Partial<ChatHistoryMessage>[]) {
  backend.faults.respond('chat.history', {
    messages: messages.map((message, index) => ({
      role: 'assistant',
      content: '',
      created_at: new Date(Date.UTC(2025, 2, 3, 8, index)).toISOString(),
      ...message,
    })),
    hasMore: false,
  })
  await page.goto(OPERATIONS)
}
