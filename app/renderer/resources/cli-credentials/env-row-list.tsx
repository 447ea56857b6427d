import { Plus, X } from 'lucide-react'
import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { type EnvRow, newRow } from './env-rows'

interface EnvRowListProps {
  rows: EnvRow[]
  onChange: (rows: EnvRow[]) => void
  /** What is wrong with one. */
  errorOf: (row: EnvRow, index: number, field: 'name' | 'value') => string | undefined
  /** Whose values are hidden while they are typed. */
  isHidden: (row: EnvRow) => boolean
  namePlaceholder: string
  disabled?: boolean
}

/** Variables, a line each. Browsers are asked to keep out of them. */
export function EnvRowList({ rows, onChange, errorOf, isHidden, namePlaceholder, disabled }: EnvRowListProps) {
  const { t } = useTexts('cli-credentials', 'common')
  const id = useId()
  const change = (changed: EnvRow, changes: Partial<EnvRow>) =>
    onChange(rows.map((row) => (row === changed ? { ...row, ...changes } : row)))
  return (
    <div className="flex flex-col gap-2">
      {rows.map((row, index) => {
        const nameError = errorOf(row, index, 'name')
        const valueError = errorOf(row, index, 'value')
        const error = nameError ?? valueError
        return (
          <div key={row.id} className="flex flex-col gap-1.5">
            <div className="flex gap-2">
              <Input
                value={row.name}
                disabled={disabled}
                onChange={(event) => change(row, { name: event.target.value })}
                aria-label={t('form.variableName')}
                aria-invalid={nameError ? true : undefined}
                aria-describedby={nameError && `${id}-${index}`}
                placeholder={namePlaceholder}
                autoComplete="off"
                spellCheck={false}
                className="font-mono"
              />
              <Input
                type={isHidden(row) ? 'password' : 'text'}
                value={row.value}
                disabled={disabled}
                onChange={(event) => change(row, { value: event.target.value })}
                aria-label={t('form.variableValue')}
                aria-invalid={valueError ? true : undefined}
                aria-describedby={valueError && `${id}-${index}`}
                placeholder={t('placeholders.envValue')}
                autoComplete={isHidden(row) ? 'new-password' : 'off'}
                spellCheck={false}
              />
              <IconButton
                label={t('common:remove')}
                disabled={disabled}
                onClick={() => onChange(rows.filter((one) => one !== row))}
              >
                <X />
              </IconButton>
            </div>
            {error && (
              <p id={`${id}-${index}`} data-problem="" className="wrap-anywhere text-danger text-xs">
                {error}
              </p>
            )}
          </div>
        )
      })}
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="w-fit"
        disabled={disabled}
        onClick={() => onChange([...rows, newRow()])}
      >
        <Plus />
        {t('form.addVariable')}
      </Button>
    </div>
  )
}
