import {
  agentPath,
  aiDataPath,
  careCampaignPath,
  channelPath,
  chatPath,
  cronPath,
  customerConnectionPath,
  customerPath,
  groupInboxPath,
  hookPath,
  inboxPath,
  orderEditPath,
  orderPath,
  productPath,
  ROUTES,
  sessionPath,
  tracePath,
} from '../../app/renderer/foundation/routes'
import { LOTUS_WEBSITE } from '../../backend/samples/channels'
import { OPERATIONS_KEY } from '../../backend/samples/conversations'

type Route = (typeof ROUTES)[keyof typeof ROUTES]

const ORDER = '5f3a91c0-0d2b-4c57-9a41-000000000000'

/** A record of the local backend for each screen that shows one. The type reports missing entries. */
const RECORDS: Record<Extract<Route, `${string}:${string}`>, string> = {
  [ROUTES.CHAT_PATTERN]: chatPath(OPERATIONS_KEY),
  [ROUTES.AGENT_DETAIL]: agentPath('agent-barista'),
  [ROUTES.AGENT_CODEX_POOL]: `${agentPath('agent-barista')}/codex-pool`,
  [ROUTES.CHANNEL_DETAIL]: channelPath('channel-night-alerts'),
  [ROUTES.CUSTOMER_CONNECTION_DETAIL]: customerConnectionPath(LOTUS_WEBSITE),
  [ROUTES.CUSTOMER_INBOX_DETAIL]: inboxPath('talk-sour-coffee'),
  [ROUTES.CUSTOMER_GROUP_INBOX_DETAIL]: groupInboxPath('talk-hotline-group'),
  [ROUTES.CUSTOMER_DETAIL]: customerPath('5c1e9a01-4b7d-4c11-9d2e-6f1a2b3c4d5e'),
  [ROUTES.CUSTOMER_CARE_CAMPAIGN_DETAIL]: careCampaignPath('care-quote'),
  [ROUTES.SKILL_DETAIL]: `${ROUTES.SKILLS}/skill-documents`,
  [ROUTES.HOOK_DETAIL]: hookPath('hook-orders-log'),
  [ROUTES.AI_DATA_DETAIL]: aiDataPath('dataset-suppliers'),
  [ROUTES.PRODUCT_CATALOG_DETAIL]: productPath('cf-dua'),
  [ROUTES.ORDER_DETAIL]: orderPath(ORDER),
  [ROUTES.ORDER_EDIT]: orderEditPath(ORDER),
  [ROUTES.SESSION_DETAIL]: sessionPath(OPERATIONS_KEY),
  [ROUTES.TRACE_DETAIL]: tracePath('d6072f04-7c21-4d01-9e5b-000000000999'),
  [ROUTES.CRON_DETAIL]: cronPath('job-review-answers'),
}

/** The paths of all screens of the dashboard. */
export const SCREENS = Object.values(ROUTES).map((path) =>
  path in RECORDS ? RECORDS[path as keyof typeof RECORDS] : path,
)
