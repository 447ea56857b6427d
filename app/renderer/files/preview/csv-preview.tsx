import { useMemo } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { TableCell, TableHead, TableRow } from '@/foundation/ui/table'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import { readCsv } from './csv'
import { PlainText } from './plain-text'
import { PreviewFrame } from './preview-frame'

export function CsvPreview({ content }: { content: string }) {
  const { t } = useTexts('common')
  const table = useMemo(() => readCsv(content), [content])
  if (!table) return <PlainText text={content} />
  const { header, rows } = table
  return (
    <PreviewFrame label={t('csvRows', { count: rows.length })} content={content}>
      <VirtualTable
        items={rows.map((cells, index) => ({ key: String(index), cells }))}
        getItemKey={({ key }) => key}
        rowHeight={33}
        isFixed
        columns={header.map(() => 150)}
        className="min-h-0 rounded-none border-0"
        header={
          <TableRow>
            {header.map((name, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two columns may have the same name
              <TableHead key={column} className="truncate" title={name}>
                {name}
              </TableHead>
            ))}
          </TableRow>
        }
      >
        {({ key, cells }, row) => (
          <TableRow key={key} {...row}>
            {header.map((_, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two columns may have the same name
              <TableCell key={column} className="h-8 truncate py-0" title={cells[column]}>
                {cells[column]}
              </TableCell>
            ))}
          </TableRow>
        )}
      </VirtualTable>
    </PreviewFrame>
  )
}
