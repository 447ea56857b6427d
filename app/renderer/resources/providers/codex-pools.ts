import type { Provider } from './use-providers'

interface CodexPoolSettings {
  strategy: 'round_robin' | 'priority_order'
  /** Names of the providers that the pool uses besides its owner. */
  extraProviderNames: string[]
}

interface CodexPoolMembership {
  /** Members by the name of their pool's owner. */
  membersByOwner: Map<string, string[]>
  /** The owner that claims a member; of several, the first in the provider list. */
  ownerByMember: Map<string, string>
}

/** The account pool in a provider's settings, or nothing when it has none that takes effect. */
export function parseCodexPoolSettings(settings: Provider['settings']): CodexPoolSettings | undefined {
  const pool = settings?.codex_pool
  if (typeof pool !== 'object' || pool === null) return undefined
  const { strategy, extra_provider_names: names } = pool as Record<string, unknown>
  const texts = Array.isArray(names) ? names.filter((name) => typeof name === 'string') : []
  const extraProviderNames = [...new Set(texts.map((name) => name.trim()).filter(Boolean))]
  if (strategy === 'round_robin') return { strategy, extraProviderNames }
  return extraProviderNames.length ? { strategy: 'priority_order', extraProviderNames } : undefined
}

/** Which subscription accounts serve inside another account's pool, so that they aren't offered by themselves. */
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
