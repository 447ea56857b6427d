import type { Provider, ProviderModel } from '@/resources/providers/use-providers'
import { defineArea, notFound } from '../area'

interface ProvidersState {
  providers: Provider[]
  /** By provider id. */
  models: Record<string, ProviderModel[]>
}

export const providers = defineArea<ProvidersState>({
  name: 'providers',
  // New workspaces get a provider too: no screen can add one, and creating a team requires one.
  seed: ({ slug }) => (slug === 'lotus-coffee' ? LOTUS : { ...LOTUS, providers: LOTUS.providers.slice(0, 1) }),
  routes: {
    'GET /v1/providers': ({ state }) => ({ providers: state.providers }),
    'GET /v1/providers/:id/models': ({ state, path }) => ({ models: modelsOf(state, path.id) }),
    'POST /v1/providers/:id/verify': ({ state, path, params }) =>
      modelsOf(state, path.id).some((model) => model.id === params.model)
        ? { valid: true }
        : { valid: false, error: `Model "${params.model}" is not served by this provider` },
  },
})

function modelsOf(state: ProvidersState, id = ''): ProviderModel[] {
  if (!state.providers.some((provider) => provider.id === id)) throw notFound('Provider')
  return state.models[id] ?? []
}

const LOTUS: ProvidersState = {
  providers: [
    {
      id: 'prov-lotus',
      name: 'lotus-ai',
      display_name: 'Lotus AI',
      provider_type: 'gateway',
      enabled: true,
    },
    {
      id: 'prov-office',
      name: 'office-subscription',
      display_name: 'Office subscription',
      provider_type: 'chatgpt_oauth',
      enabled: true,
      settings: { codex_pool: { strategy: 'round_robin', extra_provider_names: ['roastery-subscription'] } },
    },
    {
      id: 'prov-roastery',
      name: 'roastery-subscription',
      display_name: 'Roastery subscription',
      provider_type: 'chatgpt_oauth',
      enabled: true,
    },
    { id: 'prov-bridge', name: 'openbridge', display_name: '', provider_type: 'gateway', enabled: true },
    { id: 'prov-old', name: 'old-gateway', display_name: 'Old gateway', provider_type: 'gateway', enabled: false },
  ],
  models: {
    'prov-lotus': [
      { id: 'atlas-large', name: 'Atlas Large' },
      { id: 'atlas-small', name: 'Atlas Small' },
      { id: 'atlas-vision' },
    ],
    'prov-office': [
      { id: 'writer-4', name: 'Writer 4' },
      { id: 'writer-4-mini', name: 'Writer 4 Mini' },
    ],
    'prov-roastery': [{ id: 'writer-4', name: 'Writer 4' }],
    'prov-bridge': [
      { id: 'swift-mini', name: 'Swift Mini' },
      { id: 'swift-pro', name: 'Swift Pro' },
    ],
  },
}
