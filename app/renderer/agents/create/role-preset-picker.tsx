import { useId } from 'react'
import { TextAreaField } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Tooltip, TooltipContent, TooltipProvider, TooltipTrigger } from '@/foundation/ui/tooltip'
import { type RolePreset, useRolePresetGroups } from './role-presets'

interface RolePresetPickerProps {
  selected: string | undefined
  onSelect: (preset: RolePreset) => void
  description: FieldBinding<string>
}

/** The role presets, and the description from which the server writes the instruction files. */
export function RolePresetPicker({ selected, onSelect, description }: RolePresetPickerProps) {
  const { t } = useTexts('agents')
  const groups = useRolePresetGroups()
  const id = useId()
  return (
    <div className="flex flex-col gap-2">
      <div>
        <h4 id={`${id}-label`} className="font-medium text-sm">
          {t('create.rolePreset')}
        </h4>
        <p className="text-muted-foreground text-sm">{t('create.rolePresetHint')}</p>
      </div>
      <TooltipProvider delayDuration={150}>
        {/* biome-ignore lint/a11y/useSemanticElements: buttons that belong together, no fields of a form */}
        <div role="group" aria-labelledby={`${id}-label`} className="flex flex-wrap gap-1.5">
          {groups.flatMap((group) =>
            group.roles.map((preset) => (
              <Tooltip key={preset.id}>
                <TooltipTrigger
                  type="button"
                  aria-pressed={preset.id === selected}
                  onClick={() => onSelect(preset)}
                  className="flex h-control-sm max-w-44 items-center gap-1.5 rounded-full border border-border bg-surface px-2.5 text-sm transition-colors hover:border-border-strong hover:bg-muted aria-pressed:border-primary aria-pressed:bg-brand-muted aria-pressed:text-brand"
                >
                  <span aria-hidden>{preset.emoji}</span>
                  <span className="truncate">{preset.label}</span>
                </TooltipTrigger>
                <TooltipContent>
                  <span className="block font-medium">{preset.label}</span>
                  <span className="block">{preset.summary}</span>
                  <span className="block opacity-70">{group.label}</span>
                </TooltipContent>
              </Tooltip>
            )),
          )}
        </div>
      </TooltipProvider>
      <TextAreaField
        {...description}
        rows={4}
        label={t('create.description')}
        hint={t('create.descriptionHint')}
        placeholder={t('create.descriptionPlaceholder')}
        className="mt-1"
      />
    </div>
  )
}
