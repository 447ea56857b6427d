import { Lightbulb, Plus, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Input } from '@/foundation/ui/input'
import type { ColumnMapping, ImportTargetMode } from '../use-catalog-import'
import { type ImportProposal, validateImportMapping } from './import-proposal'
import { COMMON_IMPORT_OPTIONS, normalizeCustomOptionKey } from './import-targets'
import { SheetMapping } from './sheet-mapping'

interface MappingCardProps {
  proposal: ImportProposal
  onChange: (change: (proposal: ImportProposal) => ImportProposal) => void
  /** The keys of further variant options, besides `COMMON_IMPORT_OPTIONS`. */
  optionKeys: string[]
  onOptionKeys: (keys: string[]) => void
}

/** Lets the user choose an import target for each column of each sheet. */
export function MappingCard({ proposal, onChange, optionKeys, onOptionKeys }: MappingCardProps) {
  const { t } = useTexts('product-catalog')
  const errors = validateImportMapping(proposal)
  const { preview, mappings, modes } = proposal
  const setMapping = (id: string, mapping: ColumnMapping) =>
    onChange((current) => ({ ...current, mappings: { ...current.mappings, [id]: mapping } }))
  const setMode = (id: string, mode: ImportTargetMode) =>
    onChange((current) => ({ ...current, modes: { ...current.modes, [id]: mode } }))
  return (
    <Card>
      <CardHeader className="flex-row flex-wrap items-start justify-between gap-3">
        <div className="min-w-0">
          <CardTitle>{t('import.mappingTitle')}</CardTitle>
          <CardDescription>{t('import.mandatoryNotice')}</CardDescription>
        </div>
        <NewOptionKey
          onAdd={(key) => {
            const isNew = key !== '' && ![...optionKeys, ...COMMON_IMPORT_OPTIONS].includes(key)
            if (isNew) onOptionKeys([...optionKeys, key])
            return isNew
          }}
        />
      </CardHeader>
      <CardContent className="flex flex-col gap-5">
        <Alert icon={<Lightbulb />}>
          <AlertDescription>
            <strong>{t('import.tip')}</strong> {t('import.optionsHelp')}
          </AlertDescription>
        </Alert>
        {preview.sheets.map((sheet, index) => (
          <SheetMapping
            key={sheet.id}
            sheet={sheet}
            name={sheet.sheet_name || t('import.sheetIndex', { index: index + 1 })}
            mapping={mappings[sheet.id] ?? sheet.mapping}
            onMapping={setMapping}
            mode={modes[sheet.id] ?? sheet.target_mode}
            onMode={setMode}
            optionKeys={optionKeys}
          />
        ))}
        {errors.length > 0 && (
          <Alert variant="destructive" icon={<TriangleAlert />}>
            <AlertTitle>{t('import.validationTitle')}</AlertTitle>
            <AlertDescription>
              <ul>
                {errors.map((error) => (
                  <li key={error}>• {error}</li>
                ))}
              </ul>
            </AlertDescription>
          </Alert>
        )}
      </CardContent>
    </Card>
  )
}

/** `onAdd` returns whether the key was new. Otherwise the name stays in the field, so that the user can change it. */
function NewOptionKey({ onAdd }: { onAdd: (key: string) => boolean }) {
  const { t } = useTexts('product-catalog')
  const [name, setName] = useState('')
  return (
    <form
      className="flex flex-wrap gap-2 max-sm:w-full"
      onSubmit={(event) => {
        event.preventDefault()
        if (onAdd(normalizeCustomOptionKey(name))) setName('')
      }}
    >
      <Input
        aria-label={t('import.addCustomOption')}
        placeholder={t('import.customOptionPlaceholder')}
        value={name}
        onChange={({ target }) => setName(target.value)}
        className="w-72 max-w-full max-sm:w-full"
      />
      <Button type="submit" variant="outline" disabled={!name.trim()}>
        <Plus />
        {t('import.addCustomOption')}
      </Button>
    </form>
  )
}
