import { useQuery } from '@tanstack/react-query'
import { useWs } from '@/foundation/connection/use-ws'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'

/** A set of AI models that a workspace can use. Prices are in micro-đồng per million tokens. */
export interface AiModelCombo {
  id: string
  name: string
  description?: string
  input_micro_vnd_per_million?: number
  output_micro_vnd_per_million?: number
  thinking_micro_vnd_per_million?: number
  cache_read_micro_vnd_per_million?: number
  cache_write_micro_vnd_per_million?: number
}

export interface WorkspaceAiCatalog {
  combos: AiModelCombo[]
  selected_combo_id?: string
  /** Used by workspaces that haven't selected one. */
  default_combo_id?: string
}

export function useWorkspaceAiCatalog(tenantId: string) {
  const ws = useWs()
  const { t } = useTexts('billing')
  const queryKey = ['workspace', 'ai-catalog', tenantId]
  const query = useQuery({
    queryKey,
    queryFn: async (): Promise<WorkspaceAiCatalog> => {
      const params = { tenant_id: tenantId }
      const response = await ws.call<Partial<WorkspaceAiCatalog>>('workspace.ai.catalog', params)
      return { ...response, combos: normalizeRows(response.combos, { name: '' }) }
    },
    enabled: tenantId !== '',
    staleTime: 30_000,
  })
  const select = useAppMutation({
    mutationFn: (combo_id: string) => ws.call('workspace.ai.select', { tenant_id: tenantId, combo_id }),
    writes: ['workspace-models', tenantId],
    invalidates: [queryKey],
    successToast: t('wallet.selectSuccess'),
    errorToast: ({ message }) => [t('wallet.selectError'), message || 'Lỗi hệ thống'],
  })
  return { query, select }
}
