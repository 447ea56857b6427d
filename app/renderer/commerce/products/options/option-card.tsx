import { Pencil, Plus, X } from 'lucide-react'
import { useId } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DescribedBy } from '@/foundation/ui/described-by'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import type { ProductOption, ProductOptionValue } from '../product'
import { optionPresetIcon } from './option-kinds'
import type { OptionTask } from './option-task-dialog'

interface OptionCardProps {
  option: ProductOption
  onStart: (task: OptionTask) => void
}

export function OptionCard({ option, onStart }: OptionCardProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const { kind, label, values } = option
  const Icon = optionPresetIcon(kind)
  const id = useId()
  return (
    <DescribedBy id={id}>
      <li
        ref={passFocusToNextRow}
        className="flex min-w-0 flex-col gap-3 rounded-lg border border-border bg-background p-3"
      >
        <div className="flex min-h-control-sm items-center gap-2">
          <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
          <span id={id} title={label} className="min-w-0 truncate font-medium">
            {label}
          </span>
          <Badge variant="outline">{tOr(`options.kinds.${kind}`, kind)}</Badge>
          {canWrite && (
            <Button
              type="button"
              variant="ghost"
              size="sm"
              className="ml-auto"
              onClick={() => onStart({ kind: 'renameOption', option })}
            >
              {t('actions.edit')}
            </Button>
          )}
        </div>
        <ul className="flex flex-wrap gap-1.5">
          {values.map((value) => (
            <ValueChip key={value.id} option={option} value={value} onStart={onStart} />
          ))}
        </ul>
        <div className="mt-auto flex min-h-control-sm items-center justify-between gap-2 text-muted-foreground text-xs">
          {t('options.valuesCount', { count: values.length })}
          {canWrite && (
            <Button type="button" variant="outline" size="sm" onClick={() => onStart({ kind: 'addValue', option })}>
              <Plus />
              {t('options.addValue')}
            </Button>
          )}
        </div>
      </li>
    </DescribedBy>
  )
}

function ValueChip({ option, value, onStart }: OptionCardProps & { value: ProductOptionValue }) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const text = value.display_value || value.value
  const isActive = value.status !== 'inactive'
  const button =
    'flex size-6 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-9'
  return (
    <li
      ref={passFocusToNextRow}
      className="flex min-h-6 max-w-full items-center rounded-md border border-border bg-surface pl-2 text-sm"
    >
      <span title={text} className="truncate pr-2">
        {text}
      </span>
      {!isActive && (
        <Badge variant="secondary" className="mr-1">
          {t('status.inactive')}
        </Badge>
      )}
      {canWrite && (
        <button
          type="button"
          aria-label={`${t('actions.edit')} ${text}`}
          onClick={() => onStart({ kind: 'renameValue', option, value })}
          className={button}
        >
          <Pencil className="size-3" />
        </button>
      )}
      {canWrite && isActive && (
        <button
          type="button"
          aria-label={`${t('options.deactivate')} ${text}`}
          onClick={() => onStart({ kind: 'deactivateValue', option, value })}
          className={button}
        >
          <X className="size-3.5" />
        </button>
      )}
    </li>
  )
}
