import type { Page } from '@playwright/test'
import type { ChatHistoryMessage } from '../app/renderer/chat/chat-message'
import { OPERATIONS_KEY } from '../backend/samples/conversations'
import type { LocalBackend } from '../backend/server'

export const timeline = (page: Page) => page.getByRole('region', { name: 'Messages' })

/** Opens a conversation of these messages; what they leave out is that of an answer. */
export async function openConversation(page: Page, backend: LocalBackend, messages: Partial<ChatHistoryMessage>[]) {
  backend.steering.answer('chat.history', {
    messages: messages.map((message, index) => ({
      role: 'assistant',
      content: '',
      created_at: new Date(Date.UTC(2025, 2, 3, 8, index)).toISOString(),
      ...message,
    })),
    hasMore: false,
  })
  await page.goto(`/chat/${encodeURIComponent(OPERATIONS_KEY)}`)
}
