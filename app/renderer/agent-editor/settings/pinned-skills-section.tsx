import { Pin, X } from 'lucide-react'
import type { UpdateAgent } from '@/agents/use-agents'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { type AgentForm, agentFormOf, pinnedChanges } from './agent-form'
import { useAgentSkillGrants } from './use-agent-skill-grants'

const PINNED_SKILLS_MAX = 10
export const PINNED_SKILLS_TITLE = 'Pinned Skills'

interface PinnedSkillsSectionProps {
  agentId: string
  form: UseFormReturn<AgentForm>
  onUpdate: UpdateAgent
}

/** The skills that are part of every prompt. The texts of this section aren't translated. */
export function PinnedSkillsSection({ agentId, form, onUpdate }: PinnedSkillsSectionProps) {
  const { skills } = useAgentSkillGrants(agentId)
  const { setValues, isSaving } = form
  const { pinned } = form.values
  const save = () =>
    form.saveInPlace((_, merge) => onUpdate((stored) => pinnedChanges(merge(agentFormOf(stored)), stored)), ['pinned'])
  const candidates = skills
    .filter((skill) => skill.granted && skill.slug && !pinned.includes(skill.slug))
    .sort((one, other) => one.name.localeCompare(other.name))

  return (
    <SettingsSection
      title={
        <span className="flex items-center gap-1.5">
          <Pin aria-hidden className="size-4 text-muted-foreground" />
          {PINNED_SKILLS_TITLE}
          <span className="font-normal text-muted-foreground tabular-nums">
            ({pinned.length}/{PINNED_SKILLS_MAX})
          </span>
        </span>
      }
      description="Pinned skills are always inlined in the system prompt. Others use skill_search."
      action={
        form.dirtyFields.includes('pinned') && (
          <Button type="button" size="sm" disabled={isSaving} onClick={save}>
            {isSaving ? 'Saving...' : 'Save'}
          </Button>
        )
      }
      layout="open"
    >
      {pinned.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {pinned.map((slug) => {
            const name = skills.find((skill) => skill.slug === slug)?.name ?? slug
            return (
              <li key={slug} ref={passFocusToNextRow} className="min-w-0">
                <button
                  type="button"
                  aria-label={`Remove ${name}`}
                  onClick={() => setValues({ pinned: pinned.filter((one) => one !== slug) })}
                  className="group/pin flex max-w-full"
                >
                  <Badge
                    variant="secondary"
                    className="h-6 transition-colors group-hover/pin:bg-hover pointer-coarse:h-9"
                  >
                    <span className="truncate">{name}</span>
                    <X aria-hidden className="text-muted-foreground" />
                  </Badge>
                </button>
              </li>
            )
          })}
        </ul>
      )}
      {pinned.length < PINNED_SKILLS_MAX && candidates.length > 0 && (
        <Select value="" onValueChange={(slug) => setValues({ pinned: [...pinned, slug] })}>
          <SelectTrigger aria-label="Add a skill..." className="sm:max-w-72">
            <SelectValue placeholder="Add a skill..." />
          </SelectTrigger>
          <SelectContent>
            {candidates.map(({ id, slug, name }) => (
              <SelectItem key={id} value={slug}>
                {name}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      )}
    </SettingsSection>
  )
}
