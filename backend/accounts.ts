import { randomUUID } from 'node:crypto'
import { Refusal, type Role, type User, type Workspace } from './area'

const PASSWORD = 'demo'

/** Who may sign in, which workspaces they belong to, and the tokens given out. */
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
  /** How long an access token is good, in milliseconds. Tests shorten it. */
  tokenLife = 15 * 60_000

  #access = new Map<string, { userId: string; expires: number }>()
  #refresh = new Map<string, string>()

  get first(): Workspace {
    return this.workspaces[0] as Workspace
  }

  login(email: string, password: string) {
    const user = this.users.find((one) => one.email === email.trim().toLowerCase())
    if (!user || password !== PASSWORD) throw new Refusal('INVALID_CREDENTIALS', 'Wrong e-mail address or password')
    return { ...this.#issue(user.id), user: { id: user.id, is_platform_admin: user.isPlatformAdmin } }
  }

  /** Each refresh token works once. */
  refresh(token: string) {
    const userId = this.#refresh.get(token)
    if (!userId) throw new Refusal('UNAUTHORIZED', 'Refresh token is not valid')
    this.#refresh.delete(token)
    return this.#issue(userId)
  }

  logout(token: string) {
    this.#refresh.delete(token)
  }

  /** The user behind an access token, or a refusal. */
  userOf(token: string | undefined): User {
    const access = token ? this.#access.get(token) : undefined
    if (!access) throw new Refusal('UNAUTHORIZED', 'Sign in first')
    if (access.expires < Date.now()) throw new Refusal('UNAUTHORIZED', 'Token expired')
    return this.users.find((user) => user.id === access.userId) as User
  }

  /** Makes every access token given out so far count as expired; refresh tokens stay good. */
  expireTokens() {
    for (const access of this.#access.values()) access.expires = 0
  }

  workspacesOf(user: User): Workspace[] {
    return this.workspaces.filter((workspace) => this.roleIn(workspace, user))
  }

  roleIn(workspace: Workspace, user: User): Role | undefined {
    return this.members.find((member) => member.userId === user.id && member.workspaceId === workspace.id)?.role
  }

  /** The workspace that a request names by slug or id; without one, the user's first. */
  workspaceFor(user: User, name: string | undefined): Workspace {
    const mine = this.workspacesOf(user)
    const workspace = name ? mine.find((one) => one.slug === name || one.id === name) : mine[0]
    if (!workspace) throw new Refusal('TENANT_ACCESS_REVOKED', 'You are not a member of this workspace')
    return workspace
  }

  #issue(userId: string) {
    const access_token = randomUUID()
    const refresh_token = randomUUID()
    this.#access.set(access_token, { userId, expires: Date.now() + this.tokenLife })
    this.#refresh.set(refresh_token, userId)
    return { access_token, refresh_token }
  }
}
