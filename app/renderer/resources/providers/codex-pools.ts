import type { Provider } from './use-providers'

interface CodexPoolSettings {
  strategy: 'round_robin' | 'priority_order'
  /** Names of the providers that the pool uses besides its owner. */
  extraProviderNames: string[]
}

interface CodexPoolMembership {
  /** The members of each pool, by the name of its owner. */
  membersByOwner: Map<string, string[]>
  /** The owner of each member. If several pools contain a member, the first provider in the list is its owner. */
  ownerByMember: Map<string, string>
}

/** The account pool in a provider's settings. Undefined if there is none or it has no effect. */
export function parseCodexPoolSettings(settings: Provider['settings']): CodexPoolSettings | undefined {
  const pool = settings?.codex_pool
  if (typeof pool !== 'object' || pool === null) return undefined
  const { strategy, extra_provider_names: names } = pool as Record<string, unknown>
  const texts = Array.isArray(names) ? names.filter((name) => typeof name === 'string') : []
  const extraProviderNames = [...new Set(texts.map((name) => name.trim()).filter(Boolean))]
  if (strategy === 'round_robin') return { strategy, extraProviderNames }
  return extraProviderNames.length ? { strategy: 'priority_order', extraProviderNames } : undefined
}

/** Finds the subscription accounts in the pool of another account, because they aren't offered separately. */
export function buildCodexPoolMembership(providers: Provider[]): CodexPoolMembership {
  const accounts = providers.filter((provider) => provider.provider_type === 'chatgpt_oauth')
  const names = new Set(accounts.map((account) => account.name))
  const membersByOwner = new Map<string, string[]>()
  const ownerByMember = new Map<string, string>()
  for (const owner of accounts) {
    const members = parseCodexPoolSettings(owner.settings)?.extraProviderNames.filter((name) => names.has(name)) ?? []
    if (members.length) membersByOwner.set(owner.name, members)
    for (const member of members) {
      if (!ownerByMember.has(member)) ownerByMember.set(member, owner.name)
    }
  }
  return { membersByOwner, ownerByMember }
}
