import { Upload } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Input } from '@/foundation/ui/input'
import type { ImportPreview } from '../use-catalog-import'

interface UploadCardProps {
  file: File | undefined
  onChoose: (file: File | undefined) => void
  preview: ImportPreview | undefined
  isReading: boolean
  /** An import is under way. */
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
        <Input
          type="file"
          accept=".csv,.xlsx,.zip"
          aria-label={t('import.chooseFile')}
          disabled={isReading || disabled}
          onChange={({ target }) => onChoose(target.files?.[0])}
          className="max-w-md pl-0 file:mr-3 file:border-border file:border-r file:bg-muted file:px-3"
        />
        <Button type="button" disabled={!file || disabled} waits={isReading} onClick={() => file && onRead(file)}>
          <Upload />
          {t('import.preview')}
        </Button>
        {preview && (
          <Badge variant="secondary">
            {t('import.readRowsAndSheets', { rows: preview.total_rows, sheets: preview.sheets.length })}
          </Badge>
        )}
      </CardContent>
    </Card>
  )
}
