import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { type ColumnMapping, IMPORT_TARGET_MODES, type ImportSheet, type ImportTargetMode } from '../use-catalog-import'
import { ColumnRow } from './column-row'
import { columnsByTarget, targetOf } from './import-proposal'
import { UNMAPPED } from './import-targets'
import { SheetPreviews } from './sheet-previews'
import { useRenderInView } from './use-render-in-view'

interface SheetMappingProps {
  sheet: ImportSheet
  name: string
  mapping: ColumnMapping
  /** Like `onMode` a stable function, so that a change re-renders only its own sheet. */
  onMapping: (sheetId: string, mapping: ColumnMapping) => void
  mode: ImportTargetMode
  onMode: (sheetId: string, mode: ImportTargetMode) => void
  /** The keys of further variant options, besides `COMMON_IMPORT_OPTIONS`. */
  optionKeys: string[]
}

/** Estimated heights in pixels: one column's row, and all sample rows below the columns. */
const ROW_HEIGHT = 49
const SAMPLE_HEIGHT = 280

export function SheetMapping({ sheet, name, mapping, onMapping, mode, onMode, optionKeys }: SheetMappingProps) {
  const { t } = useTexts('product-catalog')
  const [ref, isSeen] = useRenderInView()
  return (
    <section ref={ref} className="flex flex-col gap-3 border-border border-t pt-5 first:border-t-0 first:pt-0">
      <div className="flex min-h-control flex-wrap items-center gap-x-4 gap-y-2">
        <h3 className="font-medium">
          {t('import.sheetLabel')} {name}
        </h3>
        <Badge variant="secondary">{t('import.rows', { count: sheet.total_rows })}</Badge>
        {isSeen && <ModeChoice name={name} mode={mode} onMode={(chosen) => onMode(sheet.id, chosen)} />}
      </div>
      {mode === 'skip' ? (
        <p className="text-muted-foreground text-sm">{t('import.sheetSkippedNotice')}</p>
      ) : isSeen ? (
        <>
          <SheetColumns sheet={sheet} mapping={mapping} onMapping={onMapping} optionKeys={optionKeys} />
          <SheetPreviews sheet={sheet} mapping={mapping} />
        </>
      ) : (
        <div style={{ height: sheet.headers.length * ROW_HEIGHT + SAMPLE_HEIGHT }} />
      )}
    </section>
  )
}

function ModeChoice({
  name,
  mode,
  onMode,
}: {
  name: string
  mode: ImportTargetMode
  onMode: (mode: ImportTargetMode) => void
}) {
  const { t } = useTexts('product-catalog')
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 sm:ml-auto">
      <span className="text-muted-foreground text-sm">{t('import.targetModeLabel')}</span>
      <Select value={mode} onValueChange={onMode}>
        <SelectTrigger aria-label={`${t('import.targetModeLabel')} ${name}`} className="w-auto max-w-full">
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {IMPORT_TARGET_MODES.map((one) => (
            <SelectItem key={one} value={one}>
              {t(`import.target.${one}`)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </div>
  )
}

type SheetColumnsProps = Pick<SheetMappingProps, 'sheet' | 'mapping' | 'onMapping' | 'optionKeys'>

function SheetColumns({ sheet, mapping, onMapping, optionKeys }: SheetColumnsProps) {
  const { t } = useTexts('product-catalog')
  const columns = columnsByTarget(sheet, mapping)

  function map(title: string, target: string) {
    const { [title]: _, ...others } = mapping
    onMapping(sheet.id, target === UNMAPPED ? others : { ...others, [title]: target })
  }

  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('import.columnFile')}</TableHead>
          <TableHead>{t('import.columnSystem')}</TableHead>
          <TableHead>{t('import.sampleValue')}</TableHead>
          <TableHead>{t('table.status')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {sheet.headers.map((title, index) => (
          <ColumnRow
            // biome-ignore lint/suspicious/noArrayIndexKey: columns can have the same title, and are never reordered
            key={index}
            sheet={sheet}
            index={index}
            mapping={mapping}
            sharing={columns.get(targetOf(mapping, title) ?? '')?.length ?? 0}
            onTarget={(target) => map(title, target)}
            optionKeys={optionKeys}
          />
        ))}
      </TableBody>
    </Table>
  )
}
