import { Search, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { formatPlainMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Textarea } from '@/foundation/ui/textarea'
import type { IntelligenceMutations, ProductMatch, ProductTestQueryResult } from '../use-product-intelligence'

const MAX_QUESTION_LENGTH = 1000

/** Shows which products the assistants find for a customer's question. */
export function TestConsole({ testQuery }: Pick<IntelligenceMutations, 'testQuery'>) {
  const { t } = useTexts('product-catalog')
  const [question, setQuestion] = useState('')

  return (
    <Card>
      <CardHeader>
        <CardTitle>{t('intelligence.consoleTitle')}</CardTitle>
        <CardDescription>{t('intelligence.consoleDescription')}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        <Textarea
          aria-label={t('intelligence.consoleTitle')}
          placeholder={t('intelligence.questionPlaceholder')}
          maxLength={MAX_QUESTION_LENGTH}
          value={question}
          onChange={({ target }) => setQuestion(target.value)}
        />
        <div className="flex flex-wrap items-center justify-between gap-2">
          <span className="text-muted-foreground text-xs">{t('intelligence.questionExamples')}</span>
          <Button
            type="button"
            disabled={!question.trim()}
            loading={testQuery.isFetching}
            onClick={() => testQuery.fetch(question)}
          >
            <Search />
            {t('intelligence.runTest')}
          </Button>
        </div>
        {testQuery.data && <TestResult result={testQuery.data} />}
      </CardContent>
    </Card>
  )
}

function TestResult({ result }: { result: ProductTestQueryResult }) {
  const { t, tOr } = useTexts('product-catalog')
  const { source, resolution, partial, products, warnings } = result
  return (
    <section className="flex flex-col gap-3 rounded-lg border border-border bg-background p-3">
      <p role="status" className="flex flex-wrap items-center gap-2 font-medium text-sm">
        {t('intelligence.result')}
        <Badge variant="outline">{source}</Badge>
        <Badge variant="outline">{resolution}</Badge>
        {partial && <Badge variant="warning">{t('intelligence.partial')}</Badge>}
      </p>
      {!products?.length && <p className="text-muted-foreground text-sm">{t('intelligence.noResults')}</p>}
      <ul className="flex flex-col gap-2">
        {products?.map((match) => (
          <Match key={match.variant_id} match={match} />
        ))}
      </ul>
      {[...new Set(warnings)].map((warning) => (
        <Alert key={warning} variant="destructive" icon={<TriangleAlert />}>
          <AlertDescription>{tOr(`intelligence.warnings.${warning}`, warning)}</AlertDescription>
        </Alert>
      ))}
    </section>
  )
}

function Match({ match }: { match: ProductMatch }) {
  const { tOr } = useTexts('product-catalog')
  const { name, variant_sku, price_minor, currency, reasons, evidence } = match
  return (
    <li className="flex flex-col gap-1.5 rounded-md border border-border bg-surface px-3 py-2 text-sm">
      <div className="flex flex-wrap justify-between gap-x-4">
        <span className="font-medium">
          {name} · {variant_sku}
        </span>
        <span className="tabular-nums">
          {formatPlainMoney(price_minor, currency)} {currency}
        </span>
      </div>
      <div className="flex flex-wrap gap-1">
        {[...new Set(reasons)].map((reason) => (
          <Badge key={reason} variant="info">
            {tOr(`intelligence.reasons.${reason}`, reason)}
          </Badge>
        ))}
      </div>
      {[...new Set(evidence)].map((passage) => (
        <blockquote key={passage} className="text-muted-foreground text-xs">
          "{passage}"
        </blockquote>
      ))}
    </li>
  )
}
