import { z } from 'zod'
import { EditDialog } from '@/foundation/form/edit-dialog'
import { SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { TagsField } from '@/foundation/form/tags-field'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { SKILL_VISIBILITIES, type Skill, useSkills, useUpdateSkill } from '../use-skills'

interface SkillEditDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  skill: Skill
}

export function SkillEditDialog({ open, onOpenChange, skill }: SkillEditDialogProps) {
  const { t } = useTexts('skills')
  const { query } = useSkills()
  return (
    <EditDialog open={open} onOpenChange={onOpenChange} title={t('edit.title')} query={query}>
      {(skills) => (
        <SkillForm skill={skills.find(({ id }) => id === skill.id) ?? skill} onClose={() => onOpenChange(false)} />
      )}
    </EditDialog>
  )
}

const skillSchema = z.object({
  name: z.string().refine((name) => name.trim() !== '', { error: () => translator.t('common:invalid.required') }),
  description: z.string(),
  visibility: z.enum(SKILL_VISIBILITIES),
  tags: z.array(z.string()),
})

function SkillForm({ skill, onClose }: { skill: Skill; onClose: () => void }) {
  const { t } = useTexts('skills')
  const update = useUpdateSkill()
  const form = useForm(skillSchema, valuesOf(skill), { validateOnChange: true })
  const tags = form.field('tags')
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={async (_, merge) =>
        skill.id && update.mutateAsync({ id: skill.id, buildChanges: (stored) => merge(valuesOf(stored)) })
      }
      onSaved={onClose}
    >
      <TextField {...form.field('name')} label={t('edit.name')} />
      <TextAreaField {...form.field('description')} label={t('edit.description')} />
      <SelectField
        {...form.field('visibility')}
        label={t('edit.visibility')}
        choices={SKILL_VISIBILITIES.map((value) => ({ value, label: t(`edit.${value}Option`) }))}
      />
      <TagsField
        {...tags}
        // Tags are always lower case.
        onChange={(typed) => tags.onChange([...new Set(typed.map((tag) => tag.toLowerCase()))])}
        label={t('edit.tags')}
        placeholder={t('edit.addTag')}
        addLabel={t('edit.add')}
      />
      <FormFooter
        isSaving={form.isSaving}
        disabled={!form.isValid}
        onCancel={onClose}
        label={t(form.isSaving ? 'edit.saving' : 'edit.save')}
      />
    </Form>
  )
}

function valuesOf({ name, description = '', visibility = 'private', tags }: Skill): z.infer<typeof skillSchema> {
  return { name, description, visibility, tags: tags ?? [] }
}
