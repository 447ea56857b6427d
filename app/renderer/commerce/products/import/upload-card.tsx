import { Upload } from 'lucide-react'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import type { ImportPreview } from '../use-catalog-import'

interface UploadCardProps {
  file: File | undefined
  onChoose: (file: File | undefined) => void
  preview: ImportPreview | undefined
  isReading: boolean
  /** An import is running. */
  disabled: boolean
  onRead: (file: File) => void
}

export function UploadCard({ file, onChoose, preview, isReading, disabled, onRead }: UploadCardProps) {
  const { t } = useTexts('product-catalog')
  return (
    <Card>
      <CardHeader>
        <CardTitle>{t('import.uploadTitle')}</CardTitle>
        <CardDescription>{t('import.limits')}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-wrap items-center gap-3">
        <div className="basis-full">
          {file ? (
            <SelectedFile file={file} onRemove={isReading || disabled ? undefined : () => onChoose(undefined)} />
          ) : (
            <FilePicker label={t('import.chooseFile')} accept=".csv,.xlsx,.zip" disabled={disabled} onPick={onChoose} />
          )}
        </div>
        <Button type="button" disabled={!file || disabled} loading={isReading} onClick={() => file && onRead(file)}>
          <Upload />
          {t('import.preview')}
        </Button>
        {preview && (
          <Badge variant="secondary">
            {t('import.readRowsAndSheets', {
              rows: preview.total_rows,
              sheets: preview.sheets.length,
              count: preview.sheets.length,
            })}
          </Badge>
        )}
      </CardContent>
    </Card>
  )
}
