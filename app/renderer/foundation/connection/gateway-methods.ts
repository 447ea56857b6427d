/** The gateway's methods by constant. `call` also takes a name that stands only here and there. */
export const GATEWAY_METHODS = {
  CHAT_HISTORY: 'chat.history',
  CHAT_SEND: 'chat.send',
  CHAT_ABORT: 'chat.abort',
  CHAT_SESSION_STATUS: 'chat.session.status',

  SESSIONS_LIST: 'sessions.list',
  SESSIONS_PREVIEW: 'sessions.preview',
  SESSIONS_PATCH: 'sessions.patch',
  SESSIONS_RESET: 'sessions.reset',
  SESSIONS_DELETE: 'sessions.delete',

  EXECUTION_TASKS_LIST: 'execution.tasks.list',
  EXECUTION_TASKS_GET: 'execution.tasks.get',
  EXECUTION_TASKS_GET_BATCH: 'execution.tasks.get-batch',
  EXECUTION_TASKS_EVENTS: 'execution.tasks.events',
  EXECUTION_TASKS_CANCEL: 'execution.tasks.cancel',
  EXECUTION_TASKS_RESUME: 'execution.tasks.resume',
  EXECUTION_TASKS_APPROVE: 'execution.tasks.approve',
  EXECUTION_TASKS_DENY: 'execution.tasks.deny',

  AGENTS_LIST: 'agents.list',
  AGENTS_WORKSPACE_LIST: 'agents.workspace.list',

  HEARTBEAT_GET: 'heartbeat.get',
  HEARTBEAT_SET: 'heartbeat.set',
  HEARTBEAT_TOGGLE: 'heartbeat.toggle',
  HEARTBEAT_TEST: 'heartbeat.test',
  HEARTBEAT_LOGS: 'heartbeat.logs',
  HEARTBEAT_CHECKLIST_GET: 'heartbeat.checklist.get',
  HEARTBEAT_CHECKLIST_SET: 'heartbeat.checklist.set',
  HEARTBEAT_TARGETS: 'heartbeat.targets',

  CONFIG_PERMISSIONS_LIST: 'config.permissions.list',
  CONFIG_PERMISSIONS_GRANT: 'config.permissions.grant',
  CONFIG_PERMISSIONS_REVOKE: 'config.permissions.revoke',
  CONFIG_DEFAULTS: 'config.defaults',

  CHANNELS_STATUS: 'channels.status',
  CHANNELS_LIST: 'channels.list',

  SKILLS_LIST: 'skills.list',
  SKILLS_GET: 'skills.get',

  HEALTH: 'health',
  STATUS: 'status',
  QUOTA_USAGE: 'quota.usage',

  CRON_LIST: 'cron.list',
  CRON_CREATE: 'cron.create',
  CRON_UPDATE: 'cron.update',
  CRON_DELETE: 'cron.delete',
  CRON_TOGGLE: 'cron.toggle',
  CRON_RUN: 'cron.run',
  CRON_RUNS: 'cron.runs',
  CRON_STATUS: 'cron.status',
  CRON_DELIVERY_TARGETS: 'cron.delivery.targets',

  APPROVALS_LIST: 'exec.approval.list',
  APPROVALS_APPROVE: 'exec.approval.approve',
  APPROVALS_DENY: 'exec.approval.deny',

  PAIRING_LIST: 'device.pair.list',
  PAIRING_APPROVE: 'device.pair.approve',
  PAIRING_DENY: 'device.pair.deny',
  PAIRING_REVOKE: 'device.pair.revoke',

  LOGS_TAIL: 'logs.tail',

  USAGE_GET: 'usage.get',
  USAGE_SUMMARY: 'usage.summary',

  TENANTS_LIST: 'tenants.list',
  TENANTS_MINE: 'tenants.mine',

  WORKSPACE_WALLET_GET: 'workspace.wallet.get',
  WORKSPACE_WALLET_BUDGET_SET: 'workspace.wallet.budget.set',
  WORKSPACE_WALLET_LEDGER: 'workspace.wallet.ledger',
  WORKSPACE_AI_CATALOG: 'workspace.ai.catalog',
  WORKSPACE_AI_SELECT: 'workspace.ai.select',
} as const
