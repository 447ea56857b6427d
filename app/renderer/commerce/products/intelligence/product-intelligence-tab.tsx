import { CircleAlert, RefreshCw } from 'lucide-react'
import { useRefetchWhenShown } from '@/foundation/hooks/use-refetch-when-shown'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import type { Product } from '../product'
import { type AiState, useAiStatus, useIntelligenceMutations } from '../use-product-intelligence'
import { KnowledgeLinks } from './knowledge-links'
import { LinkSourceForm } from './link-source-form'
import { TestConsole } from './test-console'

/** Shows which documents the assistants use for a product, and lets the user test their search. */
export function ProductIntelligenceTab({ product }: { product: Product }) {
  const { t, tOr } = useTexts('product-catalog')
  const { canManage, canWrite } = useRights()
  const query = useAiStatus(product)
  useRefetchWhenShown(query)
  const status = query.data
  const { addLink, removeLink, reindex, testQuery } = useIntelligenceMutations(product.id)
  const state = status?.state ?? 'pending'
  return (
    <div className="flex flex-col gap-4">
      <Card>
        <CardHeader className="flex-row flex-wrap items-start justify-between gap-x-4 gap-y-2">
          <div className="min-w-0 flex-1 basis-60">
            <CardTitle className="flex flex-wrap items-center gap-2">
              {t('intelligence.title')}
              <Badge variant={STATE_TONES[state] ?? 'warning'}>{tOr(`intelligence.states.${state}`, state)}</Badge>
            </CardTitle>
            <CardDescription>{t('intelligence.description')}</CardDescription>
          </div>
          {canManage && (
            <Button type="button" variant="outline" onClick={() => reindex.mutate()}>
              <RefreshCw />
              {t('intelligence.reindex')}
            </Button>
          )}
        </CardHeader>
        <CardContent className="flex flex-col gap-4">
          {status?.error_code && (
            <Alert variant="destructive" icon={<CircleAlert />}>
              <AlertTitle>{t('intelligence.projectionError')}</AlertTitle>
              <AlertDescription>{status.error_code}</AlertDescription>
            </Alert>
          )}
          {canWrite && <LinkSourceForm addLink={addLink} />}
          <KnowledgeLinks productId={product.id} removeLink={removeLink} />
        </CardContent>
      </Card>
      <TestConsole testQuery={testQuery} />
    </div>
  )
}

const STATE_TONES: { [State in AiState]?: BadgeVariant } = { current: 'success', failed: 'destructive' }
