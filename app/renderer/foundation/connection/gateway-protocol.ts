export const PROTOCOL_VERSION = 3

export interface GatewayRequest {
  type: 'req'
  id: string
  method: string
  params?: object
}

export interface GatewayResponse {
  type: 'res'
  id: string
  ok: boolean
  payload?: unknown
  error?: GatewayErrorBody
}

interface GatewayErrorBody {
  code: string
  message: string
  details?: unknown
  retryable?: boolean
}

export interface GatewayEvent {
  type: 'event'
  event: string
  payload?: unknown
}

export interface ConnectParams {
  token: string
  user_id: string
  sender_id: string
  locale: string
  /** Slug of the last used workspace, for the server to choose one by itself. */
  tenant_hint: string
  /** Slug of the chosen workspace; empty while none is chosen. */
  tenant_id: string
  protocolVersion: typeof PROTOCOL_VERSION
}

export interface ConnectResult {
  status?: undefined
  role: 'owner' | 'admin' | 'operator' | 'viewer'
  tenant_id: string
  /** Omitted if it is empty. */
  tenant_name?: string
  tenant_slug: string
  is_owner: boolean
  is_platform_admin: boolean
  edition?: string
  server?: { version?: string }
}

/** The response to a device that has to be approved first. */
export interface PendingPairing {
  status: 'pending_pairing'
  pairing_code: string
  sender_id: string
}
