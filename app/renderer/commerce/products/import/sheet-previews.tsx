import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { ColumnMapping, ImportSheet } from '../use-catalog-import'
import { mergeColumnValues, mergedTargets, targetOf } from './import-proposal'
import { describeImportTarget } from './import-targets'
import { useRenderInView } from './use-render-in-view'

const MAX_ROWS = 5

interface SheetPreviewProps {
  sheet: ImportSheet
  mapping: ColumnMapping
}

/** Estimated, in pixels. */
const HEIGHT = 280

export function SheetPreviews(props: SheetPreviewProps) {
  const [ref, isSeen] = useRenderInView()
  if (!props.sheet.sample_rows?.length) return null
  if (!isSeen) return <div ref={ref} style={{ height: HEIGHT }} />
  return (
    <>
      <SamplePreview {...props} />
      <MergedPreview {...props} />
    </>
  )
}

/** The first rows of the file. */
function SamplePreview({ sheet, mapping }: SheetPreviewProps) {
  const { t } = useTexts('product-catalog')
  const { headers } = sheet
  const rows = sheet.sample_rows ?? []
  const merged = new Map(mergedTargets(sheet, mapping))
  if (rows.length === 0) return null
  return (
    <div className="flex flex-col gap-2">
      <h4 className="font-medium text-sm">{t('import.previewData')}</h4>
      <Table stacks={false}>
        <TableHeader>
          <TableRow>
            {headers.map((title, index) => {
              const target = targetOf(mapping, title)
              return (
                // biome-ignore lint/suspicious/noArrayIndexKey: columns can have the same title, and are never reordered
                <TableHead key={index} className="py-1.5 align-top">
                  {title}
                  {target && <span className="block text-brand">→ {describeImportTarget(target)}</span>}
                  {target && merged.has(target) && (
                    <Badge variant="info">{t('import.mergedCount', { count: merged.get(target)?.length })}</Badge>
                  )}
                </TableHead>
              )
            })}
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.slice(0, MAX_ROWS).map((row, rowIndex) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a file are never reordered
            <TableRow key={rowIndex}>
              {headers.map((_, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: see above
                <TableCell key={index} className="max-w-72 truncate">
                  {String(row[index] ?? '') || '—'}
                </TableCell>
              ))}
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

/** The merged values of columns with the same target. */
function MergedPreview({ sheet, mapping }: SheetPreviewProps) {
  const { t } = useTexts('product-catalog')
  const rows = sheet.sample_rows ?? []
  const targets = mergedTargets(sheet, mapping)
  if (rows.length === 0 || targets.length === 0) return null
  return (
    <div className="flex flex-col gap-2">
      <h4 className="font-medium text-sm">
        {t('import.mergedPreviewTitle')}{' '}
        <span className="font-normal text-muted-foreground">({t('import.mergedPreviewDesc')})</span>
      </h4>
      <Table stacks={false}>
        <TableHeader>
          <TableRow>
            <TableHead className="w-10">#</TableHead>
            {targets.map(([target, titles]) => (
              <TableHead key={target} className="py-1.5">
                <span className="flex items-center gap-2">
                  {describeImportTarget(target)}
                  <Badge variant="info">{t('import.mergedCount', { count: titles.length })}</Badge>
                </span>
                <span className="font-normal">({titles.join(' + ')})</span>
              </TableHead>
            ))}
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.slice(0, MAX_ROWS).map((row, rowIndex) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a file are never reordered
            <TableRow key={rowIndex}>
              <TableCell className="text-muted-foreground tabular-nums">{rowIndex + 1}</TableCell>
              {targets.map(([target]) => (
                <TableCell key={target} className="wrap-anywhere whitespace-pre-line">
                  {mergeColumnValues(sheet, row, mapping, target) || '—'}
                </TableCell>
              ))}
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}
