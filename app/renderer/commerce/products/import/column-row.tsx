import { Check, Minus, TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { Select, SelectContent, SelectGroup, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { TableCell, TableRow } from '@/foundation/ui/table'
import type { ColumnMapping, ImportSheet } from '../use-catalog-import'
import { mergeColumnValues, targetOf } from './import-proposal'
import {
  COMMON_IMPORT_OPTIONS,
  describeImportTarget,
  IMPORT_TARGET_FIELDS,
  isMergeableTarget,
  isSingleColumnTarget,
  OPTION_PREFIX,
  UNMAPPED,
} from './import-targets'
import { useRenderInView } from './use-render-in-view'

interface ColumnRowProps {
  sheet: ImportSheet
  /** The position of the column in the sheet. */
  index: number
  mapping: ColumnMapping
  /** The number of columns with the same target, including this one. */
  sharing: number
  onTarget: (target: string) => void
  optionKeys: string[]
}

export function ColumnRow({ sheet, index, mapping, sharing, onTarget, optionKeys }: ColumnRowProps) {
  const { t } = useTexts('product-catalog')
  const title = sheet.headers[index] ?? ''
  const target = targetOf(mapping, title) || UNMAPPED
  const isMerged = sharing > 1 && isMergeableTarget(target)
  const isTaken = sharing > 1 && isSingleColumnTarget(target)
  const row = sheet.sample_rows?.[0]
  const sample = isMerged && row ? mergeColumnValues(sheet, row, mapping, target) : row?.[index]
  const merged = t('import.mergedCount', { count: sharing })
  const [ref, isSeen] = useRenderInView()
  return (
    <TableRow ref={ref} className={cn(isTaken && 'bg-danger-muted')}>
      <TableCell className="font-medium">{title}</TableCell>
      <TableCell className="stacked:col-span-full">
        <div className="flex min-h-control flex-wrap items-center gap-2">
          {isSeen && (
            <Select value={target} onValueChange={onTarget}>
              <SelectTrigger
                aria-label={`${t('import.columnSystem')}: ${title}`}
                className="w-72 max-w-full stacked:w-full"
              >
                <SelectValue>{describeImportTarget(target)}</SelectValue>
              </SelectTrigger>
              <SelectContent>
                <Target value={UNMAPPED} />
                <SelectGroup label={t('import.groupBasicAttributes')}>
                  {IMPORT_TARGET_FIELDS.map((field) => (
                    <Target key={field} value={field} />
                  ))}
                </SelectGroup>
                <SelectGroup label={t('import.groupVariantOptions')}>
                  {COMMON_IMPORT_OPTIONS.map((key) => (
                    <Target key={key} value={`${OPTION_PREFIX}${key}`} />
                  ))}
                </SelectGroup>
                {optionKeys.length > 0 && (
                  <SelectGroup label={t('import.groupCustomOptions')}>
                    {optionKeys.map((key) => (
                      <Target key={key} value={`${OPTION_PREFIX}${key}`} />
                    ))}
                  </SelectGroup>
                )}
              </SelectContent>
            </Select>
          )}
          {isMerged && <Badge variant="info">{merged}</Badge>}
        </div>
      </TableCell>
      <TableCell title={isMerged ? String(sample) : undefined} className="max-w-72">
        <span className="wrap-anywhere line-clamp-3 whitespace-pre-line">{String(sample ?? '') || '—'}</span>
      </TableCell>
      <TableCell>
        {!isSeen ? null : isTaken ? (
          <Badge variant="destructive">
            <TriangleAlert />
            {t('import.duplicateDisallowed')}
          </Badge>
        ) : target === UNMAPPED ? (
          <Badge variant="outline">
            <Minus />
            {t('import.unmappedBadge')}
          </Badge>
        ) : (
          <Badge variant="success">
            <Check />
            {isMerged ? merged : t('import.mappedBadge')}
          </Badge>
        )}
      </TableCell>
    </TableRow>
  )
}

function Target({ value }: { value: string }) {
  const { t } = useTexts('product-catalog')
  return (
    <SelectItem value={value}>
      {describeImportTarget(value)}
      {isMergeableTarget(value) && <span className="text-muted-foreground text-xs">({t('import.mergeableHint')})</span>}
    </SelectItem>
  )
}
