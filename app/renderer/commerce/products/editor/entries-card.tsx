import { Pencil, PencilLine } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { useCatalogRights } from '../use-catalog-rights'
import type { Entries } from './use-entries'

interface EntriesCardProps {
  title: string
  description: string
  editLabel: string
  saveLabel: string
  entries: Entries
  /** Something needed is missing, or there is too much. */
  isIncomplete: boolean
  isSaving: boolean
  onSave: () => Promise<unknown>
  children: ReactNode
}

/** Texts of a product that are read until somebody presses "Edit". */
export function EntriesCard(props: EntriesCardProps) {
  const { title, description, editLabel, saveLabel, entries, isIncomplete, isSaving, onSave, children } = props
  const { t } = useTexts('product-catalog')
  const { canWrite } = useCatalogRights()
  return (
    <Card>
      <CardHeader className="flex-row items-start justify-between gap-4">
        <div className="min-w-0">
          <CardTitle>{title}</CardTitle>
          <CardDescription>{description}</CardDescription>
        </div>
        {canWrite && !entries.isEditing && (
          <Button type="button" variant="outline" onClick={entries.edit}>
            <Pencil />
            {editLabel}
          </Button>
        )}
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        {entries.isSetAside && !isSaving && <SetAsideNotice entries={entries} />}
        <form
          noValidate
          className="contents"
          onSubmit={(event) => {
            event.preventDefault()
            entries.save(onSave)
          }}
        >
          <fieldset disabled={isSaving} className="contents">
            {children}
          </fieldset>
          {entries.isEditing && (
            <div className="flex justify-end gap-2 border-border border-t pt-4">
              <Button type="button" variant="outline" disabled={isSaving} onClick={entries.cancel}>
                {t('actions.cancel')}
              </Button>
              <Button type="submit" disabled={isIncomplete || !entries.isDirty} waits={isSaving}>
                {saveLabel}
              </Button>
            </div>
          )}
        </form>
      </CardContent>
    </Card>
  )
}

/** Gives back what was being typed when the product changed. */
function SetAsideNotice({ entries }: { entries: Entries }) {
  const { t } = useTexts('product-catalog')
  return (
    <Alert tone="info" icon={<PencilLine />}>
      <AlertTitle>{t('setAside.title')}</AlertTitle>
      <AlertDescription>{t('setAside.description')}</AlertDescription>
      <div className="mt-1.5 flex flex-wrap gap-2">
        <Button type="button" variant="outline" size="sm" onClick={entries.takeUp}>
          {t('setAside.takeUp')}
        </Button>
        <Button type="button" variant="ghost" size="sm" onClick={entries.drop}>
          {t('setAside.drop')}
        </Button>
      </div>
    </Alert>
  )
}
