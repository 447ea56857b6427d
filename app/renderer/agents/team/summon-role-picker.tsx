import { useId } from 'react'
import { TextAreaField, TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { NO_ROLE_EDIT, type RoleEdit, type SummonForm, toggled, without } from './summon-request'
import { SUMMON_ROLE_GROUPS, SUMMON_ROLE_KEYS, type SummonRole } from './summon-roles'
import type { SummonPreview } from './use-agent-summon'

interface SummonRolePickerProps {
  form: UseFormReturn<SummonForm>
  /** Contains the number of skills of each role. */
  preview?: SummonPreview
}

export function SummonRolePicker({ form, preview }: SummonRolePickerProps) {
  const { t } = useTexts('import-export')
  const { values, setValue } = form
  const { selectedRoles, expandedRoles, roleEdits } = values

  return (
    <>
      <div className="flex flex-wrap items-start justify-between gap-x-6 gap-y-3">
        <div className="min-w-0">
          <h2 className="font-semibold text-base">{t('summon.rolesTitle')}</h2>
          <p className="text-muted-foreground text-sm">{t('summon.rolesDesc')}</p>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <Badge variant="secondary">{t('summon.selectedCount', { count: selectedRoles.length })}</Badge>
          <Button type="button" variant="outline" size="sm" onClick={() => setValue('selectedRoles', [])}>
            {t('summon.clearRoles')}
          </Button>
          <Button type="button" variant="outline" size="sm" onClick={() => setValue('selectedRoles', SUMMON_ROLE_KEYS)}>
            {t('summon.selectAllRoles')}
          </Button>
        </div>
      </div>
      {SUMMON_ROLE_GROUPS.map((group) => (
        <div key={group.id} className="flex flex-col gap-2">
          <h3 lang="vi" className="font-medium text-muted-foreground text-sm">
            {group.heading}
          </h3>
          <ul
            className={cn(
              'grid gap-2.5 sm:grid-cols-2 xl:grid-cols-4',
              // An open editor would stretch the cards beside it.
              group.roles.some(({ role_key }) => expandedRoles.includes(role_key)) && 'items-start',
            )}
          >
            {group.roles.map((role) => (
              <SummonRoleCard
                key={role.role_key}
                role={role}
                selected={selectedRoles.includes(role.role_key)}
                expanded={expandedRoles.includes(role.role_key)}
                edit={roleEdits[role.role_key] ?? NO_ROLE_EDIT}
                skillCount={
                  preview?.roles?.find(({ role_key }) => role_key === role.role_key)?.skill_slugs?.length ?? 0
                }
                onToggle={() => {
                  setValue('selectedRoles', toggled(selectedRoles, role.role_key))
                  setValue('expandedRoles', without(expandedRoles, role.role_key))
                }}
                onToggleEditor={() => setValue('expandedRoles', toggled(expandedRoles, role.role_key))}
                onEdit={(edit) => setValue('roleEdits', { ...roleEdits, [role.role_key]: edit })}
              />
            ))}
          </ul>
        </div>
      ))}
    </>
  )
}

interface SummonRoleCardProps {
  role: SummonRole
  selected: boolean
  expanded: boolean
  edit: RoleEdit
  skillCount: number
  onToggle: () => void
  onToggleEditor: () => void
  onEdit: (edit: RoleEdit) => void
}

function SummonRoleCard({
  role,
  selected,
  expanded,
  edit,
  skillCount,
  onToggle,
  onToggleEditor,
  onEdit,
}: SummonRoleCardProps) {
  const { t } = useTexts('import-export')
  const id = useId()
  return (
    <li
      className={cn(
        'rounded-lg border transition-colors',
        selected
          ? 'border-primary bg-brand-muted'
          : 'border-border bg-surface hover:border-border-strong hover:bg-muted',
      )}
    >
      <button
        type="button"
        aria-pressed={selected}
        onClick={onToggle}
        className={cn('flex w-full items-start justify-between gap-2 rounded-lg p-3 text-left', !selected && 'h-full')}
      >
        <span lang="vi" className="min-w-0">
          <span id={`${id}-name`} className="block font-medium text-sm">
            {role.label}
          </span>
          <span className="block text-muted-foreground text-xs">{role.hint}</span>
        </span>
        <Badge variant={selected ? 'default' : 'outline'} className="min-w-9 justify-center">
          {selected ? 'ON' : 'OFF'}
        </Badge>
      </button>
      {selected && (
        <div className="flex flex-col gap-3 px-3 pb-2.5">
          <div className="flex flex-wrap items-center gap-1.5">
            <Badge variant="success">{t('summon.selected')}</Badge>
            <Badge variant="outline">{t('summon.roleSkillCount', { count: skillCount })}</Badge>
            <Button
              type="button"
              id={`${id}-edit`}
              variant="ghost"
              size="xs"
              className="ml-auto text-brand"
              aria-expanded={expanded}
              aria-labelledby={`${id}-edit ${id}-name`}
              onClick={onToggleEditor}
            >
              {expanded ? t('summon.close') : t('summon.edit')}
            </Button>
          </div>
          {expanded && (
            <>
              <TextField
                value={edit.display_name}
                onChange={(display_name) => onEdit({ ...edit, display_name })}
                label={t('summon.roleDisplayName')}
                placeholder={role.label}
              />
              <TextAreaField
                value={edit.notes}
                onChange={(notes) => onEdit({ ...edit, notes })}
                rows={4}
                label={t('summon.roleNotes')}
                placeholder={t('summon.roleNotesPlaceholder')}
              />
            </>
          )}
        </div>
      )}
    </li>
  )
}
