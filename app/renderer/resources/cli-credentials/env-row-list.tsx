import { Plus, X } from 'lucide-react'
import { useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { type Env, type EnvRow, envOf, isEnvName, keyOf, newRow, rowsOf } from './env-rows'

interface EnvRowListProps {
  value: Env
  onChange: (env: Env) => void
  stored: Env
  /** The error message of the variable with this name. */
  getError: (name: string) => string | undefined
  /** Whether the value is hidden while it is typed. */
  isHidden: (row: EnvRow) => boolean
  namePlaceholder: string
  /** Accepts any name. */
  anyName?: boolean
  /** The text for an empty list. Without it, an empty row is shown instead. */
  none?: string
}

/** Environment variables, one per row. Browsers are asked not to fill in or save them. */
export function EnvRowList(props: EnvRowListProps) {
  const { value: env, onChange, stored, getError, isHidden, namePlaceholder, anyName, none } = props
  const { t } = useTexts('cli-credentials')
  const id = useId()
  const [editedRows, setEditedRows] = useState<EnvRow[]>([])
  const [blank] = useState(newRow)
  const filled = rowsOf(env, editedRows, stored)
  const rows = filled.length > 0 || none ? filled : [blank]

  function write(next: EnvRow[]) {
    setEditedRows(next)
    onChange(envOf(next, stored))
  }
  const change = (changed: EnvRow, changes: Partial<EnvRow>) =>
    write(rows.map((row) => (row === changed ? { ...row, ...changes } : row)))

  return (
    <div className="flex flex-col gap-2">
      {rows.length === 0 && <p className="text-muted-foreground text-sm">{none}</p>}
      {rows.map((row, index) => {
        const key = keyOf(row)
        const error = getError(key)
        const isNameValid = anyName || isEnvName(key)
        const errorProps = (isInvalid: boolean) =>
          error && isInvalid ? { 'aria-invalid': true, 'aria-describedby': `${id}-${index}` } : {}
        return (
          <div key={row.id} className="flex flex-col gap-1.5">
            <div className="flex gap-2">
              <Input
                {...errorProps(!isNameValid)}
                value={row.name}
                onChange={(event) => change(row, { name: event.target.value })}
                aria-label={t('form.variableName')}
                placeholder={namePlaceholder}
                autoComplete="off"
                spellCheck={false}
                className="font-mono"
              />
              <Input
                {...errorProps(isNameValid)}
                verbatim
                type={isHidden(row) ? 'password' : 'text'}
                value={row.value === true ? '' : row.value}
                onChange={(event) => change(row, { value: event.target.value })}
                aria-label={t('form.variableValue')}
                placeholder={t('placeholders.envValue')}
                autoComplete={isHidden(row) ? 'new-password' : 'off'}
                spellCheck={false}
              />
              <IconButton label={t('common:remove')} onClick={() => write(rows.filter((one) => one !== row))}>
                <X />
              </IconButton>
            </div>
            {error && (
              <p id={`${id}-${index}`} data-error="" className="wrap-anywhere text-danger text-xs">
                {error}
              </p>
            )}
          </div>
        )
      })}
      <Button type="button" variant="outline" size="sm" className="w-fit" onClick={() => write([...rows, newRow()])}>
        <Plus />
        {t('form.addVariable')}
      </Button>
    </div>
  )
}
