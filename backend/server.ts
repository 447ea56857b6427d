import { readFileSync } from 'node:fs'
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createGzip } from 'node:zlib'
import { type WebSocket, WebSocketServer } from 'ws'
import { Accounts } from './accounts'
import {
  type Area,
  allow,
  type Call,
  type Connection,
  defineArea,
  type Handler,
  RequestError,
  type Role,
  type User,
  type Workspace,
} from './area'
import { DashboardFiles } from './dashboard-files'
import { deepCopy } from './deep-copy'
import { FaultInjection, type ReceivedRequest } from './fault-injection'
import { loadAreas } from './load-areas'
import { isFromOwnPage, isOwnHost } from './own-host'
import { validateRequest } from './request-validation'

interface BackendOptions {
  port?: number
  host?: string
  /** The folder of the built dashboard. If it is missing, only the API is served. */
  dashboard?: string
  version?: string
  /**
   * The maximum size of a request body in bytes, by default 200 MB. Bodies are kept in memory, those of forms several
   * times.
   */
  maxBodyBytes?: number
}

/**
 * The local backend, a stand-in for the platform. Serves the HTTP API, the gateway's WebSocket and the dashboard on one
 * port.
 */
export class LocalBackend {
  readonly accounts = new Accounts()
  readonly faults = new FaultInjection()
  version: string

  #options: BackendOptions
  #files: DashboardFiles | undefined
  #server: Server | undefined
  #gateway: WebSocketServer | undefined
  #sockets = new Map<WebSocket, { user: User; workspace: Workspace; connection: Connection }>()
  #tooLarge = new WeakMap<IncomingMessage, RequestError>()
  #areas: Area<unknown>[]
  #states = new Map<string, unknown>()
  #methods = new Map<string, Entry>()
  #routes: (Entry & { method: string; segments: string[] })[] = []

  private constructor(areas: Area<unknown>[], options: BackendOptions) {
    this.#options = options
    this.version = options.version ?? JSON.parse(readFileSync('package.json', 'utf8')).version
    this.#files = options.dashboard ? new DashboardFiles(options.dashboard) : undefined
    this.#areas = areas
    for (const area of [this.#signIn(), ...areas]) this.#addArea(area)
  }

  static async start(options: BackendOptions = {}): Promise<LocalBackend> {
    const backend = new LocalBackend(await loadAreas(), options)
    await backend.listen()
    return backend
  }

  get url(): string {
    const { host = '127.0.0.1', port } = this.#options
    return `http://${host.includes(':') ? `[${host}]` : host}:${port}`
  }

  /** Starts to listen. After `stop` it continues on the same port, with the same data. */
  async listen(): Promise<void> {
    const server = createServer((request, response) => this.#handle(request, response))
    const verifyClient = ({ req }: { req: IncomingMessage }) => this.#hasOwnHost(req) && isFromOwnPage(req)
    const gateway = new WebSocketServer({ server, path: '/ws', verifyClient })
    this.#gateway = gateway
    gateway.on('connection', (socket) => this.#handleSocket(socket))
    gateway.on('error', () => {})
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject)
      server.listen(this.#options.port ?? 0, this.#options.host ?? '127.0.0.1', resolve)
    })
    this.#options = { ...this.#options, port: (server.address() as AddressInfo).port }
    this.#server = server
  }

  async stop(): Promise<void> {
    const server = this.#server
    this.#server = undefined
    this.dropSockets()
    server?.closeAllConnections()
    await new Promise((resolve) => (server ? server.close(resolve) : resolve(undefined)))
  }

  /** Terminates all gateway connections, like a network failure. */
  dropSockets() {
    for (const socket of this.#gateway?.clients ?? []) socket.terminate()
    this.#sockets.clear()
  }

  /** Sends a gateway event to all connections of a workspace, by default of the first one. */
  send(event: string, payload: unknown, workspace: Workspace = this.accounts.first) {
    const frame = eventFrame(event, payload)
    for (const [socket, client] of this.#sockets) if (client.workspace.id === workspace.id) socket.send(frame)
  }

  /** Returns the data of an area in a workspace, by default in the first one. */
  stateOf<State>(area: Area<State>, workspace: Workspace = this.accounts.first): State {
    const key = `${area.name}/${workspace.id}`
    if (!this.#states.has(key)) this.#states.set(key, deepCopy(area.seed(workspace)))
    return this.#states.get(key) as State
  }

  #addArea(area: Area<unknown>) {
    for (const [name, handler] of Object.entries(area.reads ?? {}))
      this.#addMethod(name, { name, area, handler, role: 'viewer' })
    for (const [name, handler] of Object.entries(area.writes ?? {}))
      this.#addMethod(name, { name, area, handler, role: 'operator' })
    for (const [name, handler] of Object.entries(area.routes ?? {})) {
      const [method = '', path = ''] = name.split(' ')
      if (this.#routes.some((route) => route.name === name)) throw new Error(`Two areas answer "${name}"`)
      const role = method === 'GET' ? 'viewer' : 'operator'
      this.#routes.push({ name, area, handler, role, method, segments: path.split('/') })
    }
    // Fixed segments take precedence over parameters in the same position.
    this.#routes.sort((a, b) => routeSortKey(a.segments).localeCompare(routeSortKey(b.segments)))
  }

  #addMethod(name: string, entry: Entry) {
    if (this.#methods.has(name)) throw new Error(`Two areas answer "${name}"`)
    this.#methods.set(name, entry)
  }

  #signIn(): Area<unknown> {
    return defineArea<unknown>({
      name: 'sign-in',
      seed: () => null,
      reads: {
        health: allow('anyone', () => ({
          database: 'ok',
          uptime: Math.round(process.uptime() * 1000),
          version: this.version,
        })),
        'account.status': allow('anyone', () => ({ complete: true })),
        'tenants.mine': allow('anyone', ({ user }) => ({ tenants: this.accounts.workspacesOf(user) })),
      },
      routes: {
        'POST /v1/user-auth/login': allow('anyone', ({ params }) =>
          this.accounts.login(String(params.email ?? ''), String(params.password ?? '')),
        ),
        'POST /v1/user-auth/refresh': allow('anyone', ({ params }) =>
          this.accounts.refresh(String(params.refresh_token)),
        ),
        'POST /v1/user-auth/logout': allow('anyone', ({ params }) => {
          this.accounts.logout(String(params.refresh_token))
          return new Response(null, { status: 204 })
        }),
        'POST /v1/user-auth/invitations/accept': allow('anyone', ({ params, request }) => {
          const user = this.#signedInUser(request)
          const workspace = this.accounts.acceptInvitation(String(params.token ?? ''), user)
          this.#join(workspace, user)
          return { tenant_id: workspace.id, tenant_slug: workspace.slug }
        }),
        'PATCH /v1/tenants/:id': allow('admin', ({ params, path, workspace }) => {
          const name = String(params.name ?? '').trim()
          if (path.id !== workspace.id) throw new RequestError('FORBIDDEN', 'This is not the current workspace')
          if (!name) throw new RequestError('INVALID_REQUEST', 'A workspace needs a name')
          return Object.assign(workspace, { name })
        }),
      },
    })
  }

  #join(workspace: Workspace, user: User) {
    const role = this.accounts.roleIn(workspace, user)
    for (const area of this.#areas) if (role) area.join?.(this.stateOf(area, workspace), user, role)
  }

  #signedInUser(request: Request): User {
    return this.accounts.userOf(request.headers.get('authorization')?.replace(/^Bearer /, ''))
  }

  async #handle(incoming: IncomingMessage, outgoing: ServerResponse) {
    try {
      if (!this.#hasOwnHost(incoming))
        throw new RequestError(
          'FORBIDDEN',
          `To be called "${incoming.headers.host}", start this server with HOST set to that`,
        )
      // The URL contains the host name that the client uses, because this server may listen on "0.0.0.0".
      const url = urlOf(incoming, `http://${incoming.headers.host}`)
      // Areas also serve a few pages, such as `/sample-shop`.
      const isApi = /^\/(v1|public)\//.test(url.pathname) || this.#findRoute(incoming.method ?? 'GET', url.pathname)
      // As long as a response might be cached, browsers delay further requests to the same URL.
      if (isApi) outgoing.setHeader('cache-control', 'no-store')
      const response = isApi
        ? await this.#handleApi(incoming, url)
        : ((await this.#files?.serve(url.pathname, acceptsGzip(incoming))) ??
          new Response('Not found', { status: 404 }))
      await sendResponse(response, incoming, outgoing)
    } catch (error) {
      // If the body was too large, the handler may have failed with a misleading error, such as a missing file.
      const reason = this.#tooLarge.get(incoming) ?? error
      if (!outgoing.headersSent)
        await sendResponse(toErrorResponse(reason), incoming, outgoing).catch(() => outgoing.destroy())
      else outgoing.destroy()
    }
    // Consumes the rest of the body, because browsers only read the response after they have sent all of it.
    incoming.resume()
  }

  #hasOwnHost(incoming: IncomingMessage): boolean {
    return isOwnHost(incoming, this.#options.host ?? '127.0.0.1')
  }

  async #handleApi(incoming: IncomingMessage, url: URL): Promise<Response> {
    const found = this.#findRoute(incoming.method ?? 'GET', url.pathname)
    if (!found) throw new RequestError('NOT_FOUND', `No such endpoint: ${incoming.method} ${url.pathname}`)
    const { route, path } = found
    const hasBody = incoming.method !== 'GET' && incoming.method !== 'HEAD'
    const request = new Request(url, {
      method: incoming.method,
      headers: Object.entries(incoming.headers).map(([name, value]): [string, string] => [name, String(value)]),
      ...(hasBody ? { body: Readable.toWeb(Readable.from(this.#limitSize(incoming))), duplex: 'half' } : {}),
    } as RequestInit)
    const isJson = request.headers.get('content-type')?.includes('application/json')
    const text = hasBody && isJson ? await request.text() : ''
    const params = text ? parseObject(text) : {}
    if (!params) throw new RequestError('INVALID_REQUEST', 'The body is not a JSON record')
    const received = { name: route.name, params, url: url.pathname + url.search, userId: '', at: Date.now() }
    const value = await this.faults.run(received, () => {
      const isOpen = route.handler.role === 'anyone'
      const user = isOpen ? ANONYMOUS : this.#signedInUser(request)
      received.userId = user.id
      const tenant = request.headers.get('x-tavelmir-tenant-id') ?? undefined
      const query = url.searchParams
      const workspace = isOpen
        ? this.#publicWorkspace(route.area, path, query)
        : this.accounts.workspaceFor(user, tenant)
      return this.#run(route, { params, path, query, request, user, workspace })
    })
    const response = value instanceof Response ? value : Response.json(value ?? {})
    // Neither proxies nor the browser may store a workspace's data: the next user could read it.
    if (!response.headers.has('cache-control')) response.headers.set('cache-control', 'no-store')
    return response
  }

  /** Limits the size of a request body. The bytes are counted, because the `Content-Length` may be missing or wrong. */
  async *#limitSize(incoming: IncomingMessage): AsyncGenerator<Buffer> {
    const { maxBodyBytes = DEFAULT_MAX_BODY_BYTES } = this.#options
    let size = 0
    // The stream stays open, so that the error response can still be sent.
    for await (const chunk of incoming.iterator({ destroyOnReturn: false })) {
      size += chunk.length
      if (size > maxBodyBytes) {
        const error = new RequestError(
          'INVALID_REQUEST',
          `The request is larger than ${maxBodyBytes / MEGABYTE} MB`,
          413,
        )
        this.#tooLarge.set(incoming, error)
        throw error
      }
      yield chunk
    }
  }

  #publicWorkspace({ isFor }: Area<unknown>, path: Record<string, string>, query: URLSearchParams): Workspace {
    const isMatching = (workspace: Workspace) =>
      isFor?.({ path, query, stateOf: (area) => this.stateOf(area, workspace) })
    return this.accounts.workspaces.find(isMatching) ?? this.accounts.first
  }

  #findRoute(method: string, pathname: string) {
    const given = pathname.split('/')
    for (const route of this.#routes) {
      if (route.method !== method) continue
      const path = matchRoute(route.segments, given)
      if (path) return { route, path }
    }
  }

  #run(entry: Entry, call: Omit<Call<unknown>, 'state' | 'role' | 'stateOf' | 'send' | 'workspaces'>): unknown {
    const role = this.accounts.roleIn(call.workspace, call.user)
    const minRole = entry.handler.role ?? entry.role
    if (minRole !== 'anyone' && (!role || RANKS[role] < RANKS[minRole]))
      throw new RequestError('FORBIDDEN', `Your role in this workspace (${role ?? 'none'}) doesn't allow this`)
    // By default viewers may only use handlers that read data. These store no parameters.
    if (entry.role !== 'viewer') validateRequest(entry.name, call.params)
    return entry.handler({
      ...call,
      role: role ?? 'viewer',
      workspaces: {
        mine: () => this.accounts.workspacesOf(call.user),
        create: (name, slug, ownerId) => {
          const owner = this.accounts.users.find(({ id }) => id === ownerId) ?? call.user
          const workspace = this.accounts.createWorkspace(name, slug, owner)
          this.#join(workspace, owner)
          return workspace
        },
        invite: (email, role) => this.accounts.invite(email, role, call.workspace),
        removeMember: (userId) => {
          this.accounts.removeMember(userId, call.workspace)
          for (const [socket, { user, workspace }] of this.#sockets)
            if (user.id === userId && workspace.id === call.workspace.id) socket.terminate()
        },
      },
      state: this.stateOf(entry.area, call.workspace),
      stateOf: (other) => this.stateOf(other, call.workspace),
      send: (event, payload) => this.send(event, payload, call.workspace),
    })
  }

  #handleSocket(socket: WebSocket) {
    socket.on('error', () => {})
    socket.on('close', () => this.#sockets.delete(socket))
    socket.on('message', async (data) => {
      const frame = parseObject(String(data))
      if (!frame) return
      const reply = (body: object) =>
        socket.readyState === socket.OPEN && socket.send(JSON.stringify({ type: 'res', id: frame.id, ...body }))
      const params = frame.params ?? {}
      const client = this.#sockets.get(socket)
      const received: ReceivedRequest = {
        name: frame.method,
        params,
        url: '',
        userId: client?.user.id ?? '',
        at: Date.now(),
      }
      try {
        const payload = await this.faults.run(received, () => {
          if (frame.method === 'connect') return this.#connect(socket, params)
          if (!client) throw new RequestError('UNAUTHORIZED', 'Connect first')
          const entry = this.#methods.get(frame.method)
          if (!entry) throw new RequestError('INVALID_REQUEST', `Unknown method: ${frame.method}`)
          return this.#run(entry, {
            params,
            path: {},
            query: new URLSearchParams(),
            request: new Request(this.url),
            ...client,
          })
        })
        if (payload instanceof Response) return socket.terminate()
        reply({ ok: true, payload: payload ?? {} })
      } catch (error) {
        reply({ ok: false, error: toErrorBody(error) })
      }
    })
  }

  #connect(socket: WebSocket, params: Call<unknown>['params']) {
    const user = this.accounts.userOf(params.token)
    const workspace = this.accounts.workspaceFor(user, params.tenant_id || undefined)
    const role = this.accounts.roleIn(workspace, user)
    const connection: Connection = {
      send: (event, payload) => socket.send(eventFrame(event, payload)),
      isOpen: () => this.#sockets.has(socket),
    }
    this.#sockets.set(socket, { user, workspace, connection })
    return {
      role: role ?? '',
      tenant_id: workspace.id,
      tenant_name: workspace.name,
      tenant_slug: workspace.slug,
      is_owner: role === 'owner',
      is_platform_admin: user.isPlatformAdmin,
      edition: 'standard',
      server: { version: this.version },
    }
  }
}

interface Entry {
  name: string
  area: Area<unknown>
  handler: Handler<unknown>
  role: Role
}

const MEGABYTE = 1024 * 1024
const DEFAULT_MAX_BODY_BYTES = 200 * MEGABYTE
const ANONYMOUS: User = { id: '', email: '', name: '', isPlatformAdmin: false }
const RANKS: Record<Role, number> = { owner: 4, admin: 3, operator: 2, viewer: 1 }

function eventFrame(event: string, payload: unknown): string {
  return JSON.stringify({ type: 'event', event, payload })
}

function urlOf({ url = '/' }: IncomingMessage, base: string): URL {
  try {
    const address = new URL(url, base)
    decodeURIComponent(address.pathname)
    return address
  } catch {
    throw new RequestError('INVALID_REQUEST', 'The address cannot be read')
  }
}

/** Returns a sort key that puts fixed segments before parameters, and parameters before wildcards. */
function routeSortKey(segments: string[]): string {
  return segments.map((segment) => (segment.startsWith(':') ? '1' : segment.startsWith('*') ? '2' : '0')).join('')
}

/**
 * Returns the parameters of a path that matches a route, otherwise undefined. The last segment may be a wildcard such
 * as "*path", which matches the rest of the path.
 */
function matchRoute(segments: string[], given: string[]): Record<string, string> | undefined {
  const path: Record<string, string> = {}
  for (const [at, segment] of segments.entries()) {
    if (segment.startsWith('*')) {
      path[segment.slice(1)] = given.slice(at).map(decodeURIComponent).join('/')
      return path
    }
    const part = given[at]
    if (part === undefined) return
    if (segment.startsWith(':')) path[segment.slice(1)] = decodeURIComponent(part)
    else if (segment !== part) return
  }
  return given.length === segments.length ? path : undefined
}

/** Parses a JSON object. Returns undefined for everything else. */
// biome-ignore lint/suspicious/noExplicitAny: see `params` of a call
function parseObject(text: string): Record<string, any> | undefined {
  try {
    const value = JSON.parse(text)
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : undefined
  } catch {
    return undefined
  }
}

function toErrorBody(error: unknown) {
  if (error instanceof RequestError) return { code: error.code, message: error.message, details: error.details }
  console.error(error)
  return { code: 'INTERNAL', message: error instanceof Error ? error.message : String(error) }
}

function toErrorResponse(error: unknown): Response {
  const status = error instanceof RequestError ? error.status : 500
  return Response.json({ error: toErrorBody(error) }, { status, headers: { 'cache-control': 'no-store' } })
}

async function sendResponse(response: Response, incoming: IncomingMessage, outgoing: ServerResponse) {
  // The sites of customers must be able to read error responses too.
  if (incoming.url?.startsWith('/public/webchat/')) outgoing.setHeader('access-control-allow-origin', '*')
  const isCompressed = acceptsGzip(incoming) && isText(response)
  if (isCompressed) {
    response.headers.set('content-encoding', 'gzip')
    response.headers.delete('content-length')
  }
  response.headers.append('vary', 'accept-encoding')
  outgoing.writeHead(response.status, Object.fromEntries(response.headers))
  if (!response.body || incoming.method === 'HEAD') return outgoing.end()
  const body = Readable.fromWeb(response.body as Parameters<typeof Readable.fromWeb>[0])
  // The pipeline fails when the client disconnects early. That is no fault of the backend.
  await (isCompressed ? pipeline(body, createGzip(), outgoing) : pipeline(body, outgoing)).catch(() => {})
}

function acceptsGzip({ headers }: IncomingMessage): boolean {
  return /\bgzip\b/.test(String(headers['accept-encoding']))
}

/** Whether a response should be compressed. Event streams aren't, because their events must arrive one by one. */
function isText({ headers, body }: Response): boolean {
  const type = headers.get('content-type') ?? ''
  return (
    !!body && !headers.has('content-encoding') && /^(text\/(?!event-stream)|application\/json|image\/svg)/.test(type)
  )
}
