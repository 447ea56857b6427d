import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { type ImportProposal, unresolvedMedia } from './import-proposal'

interface MediaReviewProps {
  proposal: ImportProposal
  onChange: (proposal: ImportProposal) => void
}

/** Lists the pictures of a ZIP file with their products. The user can ignore some of them. */
export function MediaReview({ proposal, onChange }: MediaReviewProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { preview, ignoredIds } = proposal
  const unresolved = unresolvedMedia(proposal).map(({ id }) => id)
  return (
    <Card>
      <CardHeader className="flex-row flex-wrap items-start justify-between gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <CardTitle>{t('import.mediaMappingTitle')}</CardTitle>
          {unresolved.length > 0 && (
            <CardDescription className="text-warning">
              {t('import.unresolvedDescription', { count: unresolved.length })}
            </CardDescription>
          )}
        </div>
        {unresolved.length > 1 && (
          <Button
            type="button"
            variant="outline"
            onClick={() => onChange({ ...proposal, ignoredIds: [...ignoredIds, ...unresolved] })}
          >
            {t('import.ignoreUnresolved', { count: unresolved.length })}
          </Button>
        )}
      </CardHeader>
      <CardContent>
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('import.mediaFileName')}</TableHead>
              <TableHead>{t('import.mediaStatus')}</TableHead>
              <TableHead>{t('import.mediaSkuHint')}</TableHead>
              <TableHead actions>{t('table.actions')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {preview.media_items.map((item) => {
              const { id, archive_entry_key, match_status, product_sku_hint, variant_sku_hint } = item
              const isIgnored = ignoredIds.includes(id)
              return (
                <TableRow key={id}>
                  <TableCell className="wrap-anywhere font-mono text-xs">{archive_entry_key}</TableCell>
                  <TableCell>
                    <Badge variant={isIgnored ? 'secondary' : match_status === 'exact' ? 'outline' : 'destructive'}>
                      {isIgnored ? t('import.match.ignored') : tOr(`import.match.${match_status}`, match_status)}
                    </Badge>
                  </TableCell>
                  <TableCell>{product_sku_hint || variant_sku_hint || '—'}</TableCell>
                  <TableActions>
                    <Button
                      type="button"
                      variant="outline"
                      size="sm"
                      onClick={() =>
                        onChange({
                          ...proposal,
                          ignoredIds: isIgnored ? ignoredIds.filter((one) => one !== id) : [...ignoredIds, id],
                        })
                      }
                    >
                      {t(isIgnored ? 'import.restore' : 'import.ignore')}
                    </Button>
                  </TableActions>
                </TableRow>
              )
            })}
          </TableBody>
        </Table>
      </CardContent>
    </Card>
  )
}
