/** Apart from the conversations themselves, since the sidebar counts them from the start. */
export const CONVERSATIONS_PATH = '/v1/customer-inbox/conversations'
