import { randomUUID, timingSafeEqual } from 'node:crypto'
import { RequestError, type Role, type User, type Workspace } from './area'
import { signatureOf } from './signature'

const PASSWORD = 'demo'
/** The lifetime of an access token, in milliseconds. */
const TOKEN_LIFE = 15 * 60_000

/** The workspace of requests from users who are members of none. */
const NO_WORKSPACE: Workspace = { id: '', name: '', slug: '' }

/** Stores the users, workspaces, memberships and invitations, and issues and checks the tokens. */
export class Accounts {
  readonly users: User[] = [
    { id: 'user-owner', email: 'owner@example.com', name: 'Olivia Owner', isPlatformAdmin: false },
    { id: 'user-admin', email: 'admin@example.com', name: 'Adam Admin', isPlatformAdmin: false },
    { id: 'user-operator', email: 'operator@example.com', name: 'Oscar Operator', isPlatformAdmin: false },
    { id: 'user-viewer', email: 'viewer@example.com', name: 'Vera Viewer', isPlatformAdmin: false },
  ]
  readonly workspaces: Workspace[] = [
    { id: '6f1c1f3e-0c52-4f0b-9b6a-3d1f0a4e7a01', name: 'Lotus Coffee', slug: 'lotus-coffee' },
    { id: '6f1c1f3e-0c52-4f0b-9b6a-3d1f0a4e7a02', name: 'River Books', slug: 'river-books' },
  ]
  readonly members: { userId: string; workspaceId: string; role: Role }[] = [
    ...this.users.map((user) => ({ userId: user.id, workspaceId: this.first.id, role: user.id.slice(5) as Role })),
    { userId: 'user-owner', workspaceId: this.workspaces[1]?.id ?? '', role: 'owner' },
  ]
  /** Open invitations by the token in their link, such as `/accept-invite?token=join-river-books`. */
  readonly invitations = new Map<string, { workspaceId: string; role: Role; email?: string }>([
    ['join-river-books', { workspaceId: this.workspaces[1]?.id ?? '', role: 'operator' }],
  ])
  #expiredUntil = 0
  #usedTokens = new Set<string>()

  get first(): Workspace {
    return this.workspaces[0] as Workspace
  }

  login(email: string, password: string) {
    const user = this.users.find((one) => one.email === normalizeEmail(email))
    if (!user || password !== PASSWORD)
      throw new RequestError('INVALID_CREDENTIALS', 'Wrong e-mail address or password')
    return { ...this.#issue(user.id), user: { id: user.id, is_platform_admin: user.isPlatformAdmin } }
  }

  /** Each refresh token works once. */
  refresh(token: string) {
    const content = readToken(token)
    if (content?.kind !== 'refresh' || this.#usedTokens.has(token))
      throw new RequestError('UNAUTHORIZED', 'Refresh token is not valid')
    this.#usedTokens.add(token)
    return this.#issue(content.userId)
  }

  logout(token: string) {
    this.#usedTokens.add(token)
  }

  /** Returns the user of an access token. Throws a `RequestError` if the token is missing, invalid or expired. */
  userOf(token: string | undefined): User {
    const content = token ? readToken(token) : undefined
    const user = this.users.find((one) => one.id === content?.userId)
    if (content?.kind !== 'access' || !user) throw new RequestError('UNAUTHORIZED', 'Sign in first')
    const isExpired = content.issued <= this.#expiredUntil || content.issued + TOKEN_LIFE < Date.now()
    if (isExpired) throw new RequestError('UNAUTHORIZED', 'Token expired')
    return user
  }

  /** Expires all access tokens issued so far. Refresh tokens remain valid. */
  expireTokens() {
    this.#expiredUntil = Date.now()
  }

  /**
   * Returns the token of a new invitation. There is no sign-up here, so an unknown email address gets an account with
   * the shared password.
   */
  invite(rawEmail: string, role: Role, { id: workspaceId }: Workspace): string {
    const id = randomUUID()
    const email = normalizeEmail(rawEmail)
    if (!this.users.some((one) => one.email === email))
      this.users.push({ id: `user-${id.slice(0, 8)}`, email, name: email.split('@')[0] ?? '', isPlatformAdmin: false })
    this.invitations.set(id, { workspaceId, role, email })
    return id
  }

  /** Removes a member from a workspace, and revokes their open invitations to it. */
  removeMember(userId: string, { id: workspaceId }: Workspace) {
    const email = this.users.find(({ id }) => id === userId)?.email
    const index = this.members.findIndex((one) => one.userId === userId && one.workspaceId === workspaceId)
    if (index >= 0) this.members.splice(index, 1)
    for (const [token, one] of this.invitations)
      if (one.email === email && one.workspaceId === workspaceId) this.invitations.delete(token)
  }

  /** Makes the user a member of the workspace that they were invited to, and returns it. */
  acceptInvitation(token: string, user: User): Workspace {
    const invitation = this.invitations.get(token)
    const workspace = this.workspaces.find((one) => one.id === invitation?.workspaceId)
    if (!invitation || !workspace) throw new RequestError('NOT_FOUND', 'The invitation has expired or was used already')
    const { email = user.email } = invitation
    // The inviter may open the link too, while signed in. That must not use up the invitation.
    if (email !== user.email) throw new RequestError('FAILED_PRECONDITION', `This invitation is for ${email}`)
    this.invitations.delete(token)
    if (!this.roleIn(workspace, user))
      this.members.push({ userId: user.id, workspaceId: workspace.id, role: invitation.role })
    return workspace
  }

  /** Creates a workspace that belongs to `owner`. */
  createWorkspace(name: string, slug: string, owner: User): Workspace {
    if (!slug || this.workspaces.some((one) => one.slug === slug))
      throw new RequestError('ALREADY_EXISTS', `There is a workspace "${slug}" already`)
    const workspace = { id: randomUUID(), name, slug }
    this.workspaces.push(workspace)
    this.members.push({ userId: owner.id, workspaceId: workspace.id, role: 'owner' })
    return workspace
  }

  workspacesOf(user: User): Workspace[] {
    return this.workspaces.filter((workspace) => this.roleIn(workspace, user))
  }

  roleIn(workspace: Workspace, user: User): Role | undefined {
    return this.members.find((member) => member.userId === user.id && member.workspaceId === workspace.id)?.role
  }

  /** Finds the workspace that a request names by its slug or id. Defaults to the user's first workspace. */
  workspaceFor(user: User, name: string | undefined): Workspace {
    const mine = this.workspacesOf(user)
    const workspace = name ? mine.find((one) => one.slug === name || one.id === name) : (mine[0] ?? NO_WORKSPACE)
    if (!workspace) throw new RequestError('TENANT_ACCESS_REVOKED', 'You are not a member of this workspace')
    return workspace
  }

  #issue(userId: string) {
    const issued = Math.max(Date.now(), this.#expiredUntil + 1)
    return {
      access_token: writeToken({ kind: 'access', userId, issued }),
      refresh_token: writeToken({ kind: 'refresh', userId, issued }),
    }
  }
}

/** Email addresses are stored in lower case, so that comparing them ignores case. */
const normalizeEmail = (email: string) => email.trim().toLowerCase()

interface TokenContent {
  kind: 'access' | 'refresh'
  userId: string
  issued: number
}

// Tokens contain their user, so that users stay signed in when the backend restarts with the same `SIGNING_KEY`.
function writeToken(content: TokenContent): string {
  const text = Buffer.from(JSON.stringify({ ...content, id: randomUUID() })).toString('base64url')
  return `${text}.${signatureOf(text)}`
}

function readToken(token: string): TokenContent | undefined {
  const [text = '', signature = ''] = token.split('.')
  const expected = signatureOf(text)
  if (signature.length !== expected.length || !timingSafeEqual(Buffer.from(signature), Buffer.from(expected))) return
  return JSON.parse(Buffer.from(text, 'base64url').toString())
}
