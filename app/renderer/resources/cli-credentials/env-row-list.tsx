import { Plus, X } from 'lucide-react'
import { randomUuid } from '@/foundation/format/random-uuid'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import type { EnvRow } from './env-rows'

interface EnvRowListProps {
  rows: EnvRow[]
  onChange: (rows: EnvRow[]) => void
  /** Whose values are hidden while they are typed. */
  isHidden: (row: EnvRow) => boolean
  namePlaceholder: string
  disabled?: boolean
}

export const newRow = (name = '', value = '', isStored = false): EnvRow => ({ id: randomUuid(), name, value, isStored })

/** Variables, a line each. Browsers are asked to keep out of them. */
export function EnvRowList({ rows, onChange, isHidden, namePlaceholder, disabled }: EnvRowListProps) {
  const { t } = useTexts('cli-credentials', 'common')
  const change = (id: string, changes: Partial<EnvRow>) =>
    onChange(rows.map((row) => (row.id === id ? { ...row, ...changes } : row)))
  return (
    <div className="flex flex-col gap-2">
      {rows.map((row) => (
        <div key={row.id} className="flex gap-2">
          <Input
            value={row.name}
            disabled={disabled}
            onChange={(event) => change(row.id, { name: event.target.value })}
            aria-label={t('form.variableName')}
            placeholder={namePlaceholder}
            autoComplete="off"
            spellCheck={false}
            className="font-mono"
          />
          <Input
            type={isHidden(row) ? 'password' : 'text'}
            value={row.value}
            disabled={disabled}
            onChange={(event) => change(row.id, { value: event.target.value })}
            aria-label={t('form.variableValue')}
            placeholder={t('placeholders.envValue')}
            autoComplete={isHidden(row) ? 'new-password' : 'off'}
          />
          <IconButton
            label={t('common:remove')}
            disabled={disabled}
            onClick={() => onChange(rows.filter((one) => one !== row))}
          >
            <X />
          </IconButton>
        </div>
      ))}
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
