import { toTimestamp } from '@/foundation/format/dates'
import { type FullTextKey, type TextValues, translator } from '@/foundation/texts/translator'
import type { BadgeVariant } from '@/foundation/ui/badge'
import type { ChannelInstance, ChannelRuntimeStatus } from './channel-instance'

/** The `t` of any screen that has the `channels` texts loaded. */
type Translate = (key: FullTextKey, values?: TextValues) => string

type Status = ChannelRuntimeStatus | null | undefined

/** How a channel's health is shown, and how urgent it is. */
export interface ChannelStatusPresentation {
  label: string
  badgeVariant: BadgeVariant
  dotClass: string
  /** Tints a card whose channel needs attention. */
  surfaceClass: string
  /** From 0 (fine) to 5 (failed). Lists are sorted by it, highest first. */
  priority: number
  /** Whether the user has to do something. */
  attention: boolean
}

export interface ChannelRemediationAction {
  /** What the button opens: `reauth`, `credentials`, `advanced`, `details`, or another value from the backend. */
  target: string
  label: string
  headline?: string
  hint?: string
}

/** The reported status. If there is none, an enabled channel without credentials gets a failed status that says so. */
export function resolveChannelStatus(status: Status, instance: ChannelInstance | null | undefined): Status {
  return status ?? (instance ? buildFallbackChannelStatus(instance) : undefined)
}

function buildFallbackChannelStatus(instance: ChannelInstance): ChannelRuntimeStatus | undefined {
  if (!instance.enabled || instance.has_credentials) return undefined
  const { t } = translator
  const failed = { enabled: true, running: false, state: 'failed', retryable: false }
  if (instance.channel_type === 'zalo_personal') {
    return {
      ...failed,
      summary: t('channels:fallback.authRequiredSummary'),
      detail: t('channels:fallback.authRequiredDetail'),
      failure_kind: 'auth',
      remediation: {
        code: 'reauth',
        headline: t('channels:fallback.authRequiredHeadline'),
        hint: t('channels:fallback.authRequiredHint'),
        target: 'reauth',
      },
    }
  }
  return {
    ...failed,
    summary: t('channels:fallback.missingCredentialsSummary'),
    detail: t('channels:fallback.missingCredentialsDetail'),
    failure_kind: 'config',
    remediation: {
      code: 'open_credentials',
      headline: t('channels:fallback.missingCredentialsHeadline'),
      hint: t('channels:fallback.missingCredentialsHint'),
      target: 'credentials',
    },
  }
}

interface UntranslatedPresentation extends Omit<ChannelStatusPresentation, 'label'> {
  label: FullTextKey
}

const QUIET = { surfaceClass: '', priority: 0, attention: false }

const DISABLED: UntranslatedPresentation = {
  ...QUIET,
  label: 'channels:disabled',
  badgeVariant: 'secondary',
  dotClass: 'bg-neutral-solid/40',
}
const CHECKING: UntranslatedPresentation = {
  ...QUIET,
  label: 'channels:status.checking',
  badgeVariant: 'secondary',
  dotClass: 'bg-neutral-solid/60',
}
const RUNNING: UntranslatedPresentation = {
  label: 'channels:status.running',
  badgeVariant: 'success',
  dotClass: 'bg-success-solid',
  surfaceClass: 'border-success-border bg-success-muted/40',
  priority: 0,
  attention: false,
}
const STOPPED: UntranslatedPresentation = {
  label: 'channels:status.stopped',
  badgeVariant: 'secondary',
  dotClass: 'bg-neutral-solid',
  surfaceClass: 'border-neutral-border bg-neutral-muted/50',
  priority: 1,
  attention: true,
}

const PRESENTATIONS = new Map<string | undefined, UntranslatedPresentation>([
  ['healthy', RUNNING],
  [
    'degraded',
    {
      label: 'channels:status.degraded',
      badgeVariant: 'warning',
      dotClass: 'bg-warning-solid',
      surfaceClass: 'border-warning-border bg-warning-muted/50',
      priority: 4,
      attention: true,
    },
  ],
  [
    'starting',
    {
      label: 'channels:status.starting',
      badgeVariant: 'info',
      dotClass: 'bg-info-solid',
      surfaceClass: 'border-info-border bg-info-muted/50',
      priority: 3,
      attention: true,
    },
  ],
  [
    'registered',
    {
      label: 'channels:status.registered',
      badgeVariant: 'secondary',
      dotClass: 'bg-neutral-solid',
      surfaceClass: 'border-neutral-border bg-neutral-muted/70',
      priority: 2,
      attention: true,
    },
  ],
  [
    'failed',
    {
      label: 'channels:status.failed',
      badgeVariant: 'destructive',
      dotClass: 'bg-danger-solid',
      surfaceClass: 'border-danger-border bg-danger-muted/40',
      priority: 5,
      attention: true,
    },
  ],
  ['stopped', STOPPED],
])

/** A disabled channel is always shown as disabled, whatever its last status was. */
function presentationOf(status: Status, enabled: boolean): UntranslatedPresentation {
  if (!enabled) return DISABLED
  if (!status) return CHECKING
  return PRESENTATIONS.get(status.state) ?? (status.running ? RUNNING : STOPPED)
}

export function getChannelStatusPresentation(
  status: Status,
  enabled: boolean,
  t: Translate,
): ChannelStatusPresentation {
  const presentation = presentationOf(status, enabled)
  return { ...presentation, label: t(presentation.label) }
}

export function getChannelStatusPriority(status: Status, enabled = true): number {
  return presentationOf(status, enabled).priority
}

/** Translates the known summaries of the backend. Other texts are returned unchanged. */
export function localizeChannelSummary(
  summary: string | null | undefined,
  state: string | undefined,
  t: Translate,
): string {
  if (!summary) return state === 'healthy' ? t('channels:summary.readyToReceive') : ''
  const text = summary.trim()
  if (/^connected$/i.test(text)) return t('channels:summary.connected')
  const page = pageOfSummary(text)
  if (page) return t('channels:summary.connectedToPage', { id: page })
  const [, bot] = /^connected as\s+(.+)$/is.exec(text) ?? []
  if (bot) return t('channels:summary.connectedAs', { bot })
  if (text === 'Authentication required' || /^authentication failed$/i.test(text))
    return t('channels:summary.authRequired')
  return text === 'Missing credentials' ? t('channels:summary.missingCredentials') : summary
}

/** The page's name in a summary such as "Connected to page Lotus". */
export function pageOfSummary(summary: string | null | undefined): string | undefined {
  return /^connected to page\s+(.+)$/is.exec(summary?.trim() ?? '')?.[1]
}

export function getFailureKindLabel(kind: string | null | undefined, t: Translate): string | undefined {
  return kind === 'auth' || kind === 'config' || kind === 'network' || kind === 'unknown'
    ? t(`channels:failureKind.${kind}`)
    : undefined
}

/** The button that leads to the fix for a problem. Types without a sign-in dialog link to the credentials instead. */
export function getRemediationAction(
  status: Status,
  hasReauthDialog: boolean,
  t: Translate,
): ChannelRemediationAction | undefined {
  const remediation = status?.remediation
  if (!remediation) return undefined
  const requestedTarget = remediation.target || 'details'
  const target = requestedTarget === 'reauth' && !hasReauthDialog ? 'credentials' : requestedTarget
  const { headline, hint } = remediation
  return { target, label: t(ACTION_LABELS.get(target) ?? 'channels:actions.inspect'), headline, hint }
}

const ACTION_LABELS = new Map<string, FullTextKey>([
  ['reauth', 'channels:actions.reauthShort'],
  ['credentials', 'channels:actions.openCredentials'],
  ['advanced', 'channels:actions.openAdvanced'],
])

/** Whether the channel has a problem, or had one recently. */
export function hasIssue(status: ChannelRuntimeStatus): boolean {
  const { state, remediation, consecutive_failures, first_failed_at } = status
  const hasFailed = !!consecutive_failures || toTimestamp(first_failed_at) !== undefined
  return state === 'failed' || state === 'degraded' || !!remediation || hasFailed
}

export function needsReauth(status: Status, instance: ChannelInstance | null | undefined): boolean {
  if (instance && !instance.enabled) return false
  if (status?.failure_kind === 'auth' || status?.remediation?.code === 'reauth') return true
  return !!instance && !instance.has_credentials
}

/** Whether reconnecting may help. It doesn't if the credentials or settings are wrong. */
export function canRestart(status: Status, enabled: boolean): boolean {
  if (!status || !enabled || status.failure_kind === 'auth' || status.failure_kind === 'config') return false
  return status.retryable === true || ['failed', 'degraded', 'stopped'].includes(status.state ?? '')
}
