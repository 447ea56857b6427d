/** In a file of its own, so that the sidebar's unread counter doesn't load the code of the inbox. */
export const CONVERSATIONS_PATH = '/v1/customer-inbox/conversations'
