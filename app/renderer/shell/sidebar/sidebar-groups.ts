import {
  Activity,
  ArchiveRestore,
  ArrowLeftRight,
  AudioLines,
  Blocks,
  BookOpenText,
  Bot,
  Brain,
  CalendarClock,
  ChartColumn,
  Contact,
  CreditCard,
  Database,
  HardDrive,
  HeartHandshake,
  Hourglass,
  Inbox,
  KeyRound,
  LayoutDashboard,
  Link2,
  type LucideIcon,
  MessageSquare,
  MessagesSquare,
  MonitorSmartphone,
  Package,
  QrCode,
  Radio,
  ReceiptText,
  Route,
  ScrollText,
  ShieldCheck,
  Sparkles,
  Terminal,
  UserCog,
  UsersRound,
  Wallet,
  Webhook,
} from 'lucide-react'
import { ROUTES } from '@/foundation/routes'
import type { TextKey } from '@/foundation/texts/translator'

export interface SidebarEntry {
  path: string
  label: TextKey<'sidebar'>
  icon: LucideIcon
  /** The role that is needed to see the entry. By default everyone sees it. */
  for?: 'admin' | 'owner'
  /** The counter beside the label. It is hidden at 0. */
  badge?: 'inbox' | 'pairing'
  /** Indents the entry below the previous one. */
  nested?: boolean
}

export interface SidebarGroup {
  label?: TextKey<'sidebar'>
  entries: SidebarEntry[]
}

/** The sidebar from top to bottom, one line per screen. */
export const SIDEBAR_GROUPS: SidebarGroup[] = [
  {
    entries: [
      { path: ROUTES.OVERVIEW, label: 'nav.overview', icon: LayoutDashboard },
      { path: ROUTES.CHAT, label: 'nav.chat', icon: MessageSquare },
    ],
  },
  {
    label: 'groups.assistants',
    entries: [
      { path: ROUTES.AGENTS, label: 'nav.agents', icon: Bot },
      { path: ROUTES.KNOWLEDGE, label: 'nav.knowledge', icon: BookOpenText },
      { path: ROUTES.MEMORY, label: 'nav.memory', icon: Brain },
      { path: ROUTES.SKILLS, label: 'nav.skills', icon: Sparkles, for: 'admin' },
      { path: ROUTES.CRON, label: 'nav.cron', icon: CalendarClock, for: 'admin' },
      { path: ROUTES.APPROVALS, label: 'nav.approvals', icon: ShieldCheck, for: 'admin' },
    ],
  },
  {
    label: 'groups.sales',
    entries: [
      { path: ROUTES.CUSTOMER_INBOX, label: 'nav.customerInbox', icon: Inbox, badge: 'inbox' },
      { path: ROUTES.CUSTOMER_GROUP_INBOX, label: 'nav.groupInbox', icon: MessagesSquare, nested: true },
      { path: ROUTES.CUSTOMERS, label: 'nav.customers', icon: UsersRound },
      { path: ROUTES.CUSTOMER_CARE_CAMPAIGNS, label: 'nav.customerCare', icon: HeartHandshake },
      { path: ROUTES.ORDERS, label: 'nav.orders', icon: ReceiptText },
      { path: ROUTES.PRODUCT_CATALOG, label: 'nav.productCatalog', icon: Package },
    ],
  },
  {
    label: 'groups.channels',
    entries: [
      { path: ROUTES.CHANNELS, label: 'nav.channels', icon: Radio, for: 'admin' },
      { path: ROUTES.CUSTOMER_CONNECTIONS, label: 'nav.customerConnections', icon: Link2, for: 'admin' },
      { path: ROUTES.ZALO_ACCOUNTS, label: 'nav.zaloAccounts', icon: QrCode, for: 'admin' },
      { path: ROUTES.CONTACTS, label: 'nav.contacts', icon: Contact, for: 'admin' },
      { path: ROUTES.PENDING_MESSAGES, label: 'nav.pendingMessages', icon: Hourglass, for: 'admin' },
      { path: ROUTES.NODES, label: 'nav.nodes', icon: MonitorSmartphone, for: 'admin', badge: 'pairing' },
      { path: ROUTES.INTEGRATIONS, label: 'nav.integrations', icon: Blocks },
    ],
  },
  {
    label: 'groups.reports',
    entries: [
      { path: ROUTES.ACTIVITY, label: 'nav.activity', icon: Activity },
      { path: ROUTES.USAGE, label: 'nav.usage', icon: ChartColumn },
      { path: ROUTES.SESSIONS, label: 'nav.sessions', icon: MessagesSquare, for: 'admin' },
      { path: ROUTES.TRACES, label: 'nav.traces', icon: Route, for: 'admin' },
      { path: ROUTES.LOGS, label: 'nav.logs', icon: ScrollText, for: 'admin' },
    ],
  },
  {
    label: 'groups.billing',
    entries: [
      { path: ROUTES.WALLET, label: 'nav.wallet', icon: Wallet },
      { path: ROUTES.BILLING, label: 'nav.billing', icon: CreditCard },
    ],
  },
  {
    label: 'groups.settings',
    entries: [
      { path: ROUTES.STORAGE, label: 'nav.storage', icon: HardDrive },
      { path: ROUTES.AI_DATA, label: 'nav.aiData', icon: Database },
      { path: ROUTES.ADMINISTRATION, label: 'nav.permissions', icon: UserCog, for: 'admin' },
      { path: ROUTES.API_KEYS, label: 'nav.apiKeys', icon: KeyRound, for: 'admin' },
      { path: ROUTES.IMPORT_EXPORT, label: 'nav.importExport', icon: ArrowLeftRight, for: 'admin' },
      { path: ROUTES.HOOKS, label: 'nav.hooks', icon: Webhook, for: 'admin' },
      { path: ROUTES.CLI_CREDENTIALS, label: 'nav.cliCredentials', icon: Terminal, for: 'admin' },
      { path: ROUTES.TTS, label: 'nav.tts', icon: AudioLines, for: 'owner' },
      { path: ROUTES.BACKUP_RESTORE, label: 'nav.backupRestore', icon: ArchiveRestore, for: 'owner' },
    ],
  },
]
