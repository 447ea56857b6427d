/** One area of the backend: its sample data and its request handlers. Each area has its own file in `areas/`. */
export interface Area<State> {
  name: string
  /** Creates the area's data for a workspace, on first use. Changes by handlers last until the backend stops. */
  seed: (workspace: Workspace) => State
  /** Gateway methods that only read. All members may call them, unless `allow` sets another role. */
  reads?: Record<string, Handler<State>>
  /** Gateway methods that change data. Viewers may not call them, unless `allow` sets another role. */
  writes?: Record<string, Handler<State>>
  /**
   * HTTP endpoints, such as "GET /v1/agents/:id". All members may use GET endpoints, and viewers may not use the
   * others, unless `allow` sets another role.
   */
  routes?: Record<string, Handler<State>>
  /** Whether a request without a sign-in belongs to this workspace. If none matches, the first workspace is used. */
  isFor?: (request: Pick<Call<State>, 'path' | 'query' | 'stateOf'>) => boolean
  /** Called when a user becomes a member of the workspace. */
  join?: (state: State, user: User, role: Role) => void
}

export type Role = 'owner' | 'admin' | 'operator' | 'viewer'

export interface Workspace {
  id: string
  name: string
  slug: string
  /** The billing plan that the workspace was bought with. */
  plan?: string
}

export interface User {
  id: string
  email: string
  name: string
  isPlatformAdmin: boolean
}

/** A request, with everything that its handler may use. */
export interface Call<State> {
  state: State
  /** The parameters of a gateway method, or the JSON body of an HTTP request (`{}` if it has none). */
  // biome-ignore lint/suspicious/noExplicitAny: each request has parameters of its own, and records are typed where they are stored
  params: Record<string, any>
  /** The parameters of the route's path, decoded. */
  path: Record<string, string>
  query: URLSearchParams
  /** The HTTP request, for its headers, forms and files. Gateway calls get an empty one. */
  request: Request
  user: User
  role: Role
  workspace: Workspace
  workspaces: {
    /** Returns the workspaces that the user is a member of. */
    mine: () => Workspace[]
    /** Creates a workspace that belongs to `ownerId`, by default to this user. */
    create: (name: string, slug: string, ownerId?: string) => Workspace
    /** Invites a user to the current workspace, and returns the invitation's token. */
    invite: (email: string, role: Role) => string
    /** Removes a member from the current workspace, and closes their gateway connections to it. */
    removeMember: (userId: string) => void
  }
  /** Returns the data of another area in the same workspace. */
  stateOf: <Other>(area: Area<Other>) => Other
  /** Sends a gateway event to all connections of this workspace. */
  send: (event: string, payload: unknown) => void
  /** The gateway connection of the caller, for events that only this client gets. Undefined for HTTP requests. */
  connection?: Connection
}

export interface Connection {
  send: (event: string, payload: unknown) => void
  isOpen: () => boolean
}

/**
 * Handles one request. A plain value is sent as JSON, and a `Response` (for files, event streams and other statuses) as
 * it is. A thrown `RequestError` becomes an error response.
 */
export type Handler<State> = ((call: Call<State>) => unknown) & { role?: Role | 'anyone' }

export function defineArea<State>(area: Area<State>): Area<State> {
  return area
}

/** Sets the minimum role for a handler, instead of the default role. HTTP requests for "anyone" need no sign-in. */
export function allow<State>(role: Role | 'anyone', handler: Handler<State>): Handler<State> {
  return Object.assign((call: Call<State>) => handler(call), { role })
}

/** An error response. Handlers throw it to reject a request. */
export class RequestError extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly status = STATUS_OF_CODE[code] ?? 400,
    readonly details?: unknown,
  ) {
    super(message)
  }
}

const STATUS_OF_CODE: Record<string, number> = {
  INVALID_REQUEST: 400,
  INVALID_CREDENTIALS: 401,
  UNAUTHORIZED: 401,
  FORBIDDEN: 403,
  TENANT_ACCESS_REVOKED: 403,
  NOT_FOUND: 404,
  ALREADY_EXISTS: 409,
  FAILED_PRECONDITION: 412,
  RESOURCE_EXHAUSTED: 429,
  INTERNAL: 500,
  UNAVAILABLE: 503,
}

export function notFound(what: string): RequestError {
  return new RequestError('NOT_FOUND', `${what} not found`)
}

/** Finds a record, or rejects the request with NOT_FOUND. */
export function byId<One extends { id?: string }>(records: One[], id: string | undefined, what: string): One {
  const found = records.find((one) => one.id === id)
  if (!found) throw notFound(what)
  return found
}

/** Applies the `offset` and `limit` of a request. */
export function pageOf<Row>(rows: Row[], query: URLSearchParams, size = 20): Row[] {
  const offset = Number(query.get('offset')) || 0
  return rows.slice(offset, offset + (Number(query.get('limit')) || size))
}

/** Returns the sample records of a workspace. Workspaces that users create start empty. */
export function samplesFor<Sample>({ slug }: Workspace, lotus: () => Sample[], river: () => Sample[]): Sample[] {
  if (slug === 'lotus-coffee') return lotus()
  return slug === 'river-books' ? river() : []
}

/**
 * Creates a response of server-sent events. `play` writes the events one by one and may wait in between. Its signal is
 * aborted when the client disconnects.
 */
export function eventStream(
  play: (write: (event: string, data: unknown) => void, disconnected: AbortSignal) => Promise<void>,
): Response {
  const disconnect = new AbortController()
  const body = new ReadableStream<Uint8Array>({
    async start(controller) {
      const text = new TextEncoder()
      try {
        await play((event, data) => {
          if (disconnect.signal.aborted) return
          controller.enqueue(text.encode(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`))
        }, disconnect.signal)
      } finally {
        if (!disconnect.signal.aborted) controller.close()
      }
    },
    cancel: () => disconnect.abort(),
  })
  return new Response(body, { headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' } })
}
