import { CustomerInboxScreen } from './customer-inbox-screen'

/** All conversations with customers. */
export function CustomerInboxPage() {
  return <CustomerInboxScreen mode="all" />
}

/** The group chats of personal Zalo accounts. */
export function CustomerGroupInboxPage() {
  return <CustomerInboxScreen mode="zaloGroups" />
}
