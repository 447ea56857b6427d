/** An area of the backend: its sample data in each workspace, and what it answers. One file an area, in `areas/`. */
export interface Area<State> {
  name: string
  /** Made once a workspace, on first use; what the handlers change stays until the backend ends. */
  seed: (workspace: Workspace) => State
  /** Gateway methods that only read: open to every member. */
  reads?: Record<string, Handler<State>>
  /** Gateway methods that change something: refused to viewers unless `allow` says otherwise. */
  writes?: Record<string, Handler<State>>
  /** "GET /v1/agents/:id" and the like. GET is open to every member, the rest is refused to viewers. */
  routes?: Record<string, Handler<State>>
  /** Whether a request without a sign-in is for this workspace. Without a workspace that says so, it is the first. */
  isFor?: (request: Pick<Call<State>, 'path' | 'query' | 'of'>) => boolean
  /** Told of everybody who becomes a member. */
  join?: (state: State, user: User, role: Role) => void
}

export type Role = 'owner' | 'admin' | 'operator' | 'viewer'

export interface Workspace {
  id: string
  name: string
  slug: string
  /** The one that it was bought with. */
  plan?: string
}

export interface User {
  id: string
  email: string
  name: string
  isPlatformAdmin: boolean
}

/** Everything a handler may look at or use while it answers one call. */
export interface Call<State> {
  state: State
  /** Parameters of a gateway method, or the JSON body of a request ({} without one). */
  // biome-ignore lint/suspicious/noExplicitAny: a stand-in takes what the dashboard sends; its records are typed where they are stored
  params: Record<string, any>
  /** The named segments of a route's path, decoded. */
  path: Record<string, string>
  query: URLSearchParams
  /** The whole request, for headers, forms and files. Gateway calls carry none. */
  request: Request
  user: User
  role: Role
  workspace: Workspace
  /** All that the user belongs to. */
  workspaces: {
    mine: () => Workspace[]
    /** Creates a workspace that belongs to `ownerId`, by default to this user. */
    open: (name: string, slug: string, ownerId?: string) => Workspace
    /** Gives the token with which somebody may join the current one. */
    invite: (email: string, role: Role) => string
    /** Takes somebody out of the current one, at once and wherever they have it open. */
    expel: (userId: string) => void
  }
  /** The data of another area in the same workspace. */
  of: <Other>(area: Area<Other>) => Other
  /** Sends a gateway event to everybody connected to this workspace. */
  send: (event: string, payload: unknown) => void
  /** Which gateway connection calls, for events that only it gets. HTTP requests have none. */
  connection?: Connection
}

export interface Connection {
  send: (event: string, payload: unknown) => void
  isOpen: () => boolean
}

/**
 * Answers one call: a plain value travels as JSON, a `Response` as it stands (files, event streams, other statuses).
 * A thrown `Refusal` becomes the error that the dashboard sees.
 */
export type Handler<State> = ((call: Call<State>) => unknown) & { role?: Role | 'anyone' }

export function defineArea<State>(area: Area<State>): Area<State> {
  return area
}

/** Opens a handler to another least role than its kind has by itself. */
export function allow<State>(role: Role | 'anyone', handler: Handler<State>): Handler<State> {
  return Object.assign((call: Call<State>) => handler(call), { role })
}

export class Refusal extends Error {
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

export function notFound(what: string): Refusal {
  return new Refusal('NOT_FOUND', `${what} not found`)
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

/** The records that a workspace begins with. One that was opened here begins empty. */
export function samplesFor<Sample>({ slug }: Workspace, lotus: () => Sample[], river: () => Sample[]): Sample[] {
  if (slug === 'lotus-coffee') return lotus()
  return slug === 'river-books' ? river() : []
}

/**
 * A response of server-sent events. `play` writes them one by one and may wait in between;
 * it is told through the signal when the reader has gone.
 */
export function eventStream(
  play: (write: (event: string, data: unknown) => void, gone: AbortSignal) => Promise<void>,
): Response {
  const gone = new AbortController()
  const body = new ReadableStream<Uint8Array>({
    async start(controller) {
      const text = new TextEncoder()
      try {
        await play((event, data) => {
          if (gone.signal.aborted) return
          controller.enqueue(text.encode(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`))
        }, gone.signal)
      } finally {
        if (!gone.signal.aborted) controller.close()
      }
    },
    cancel: () => gone.abort(),
  })
  return new Response(body, { headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' } })
}
