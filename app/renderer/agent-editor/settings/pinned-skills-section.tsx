import { Pin, X } from 'lucide-react'
import type { Agent, OtherConfig } from '@/agents/agent'
import type { UpdateAgent } from '@/agents/use-agents'
import { useEdits } from '@/foundation/form/use-edits'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { handFocusOn } from '@/foundation/ui/focus-heirs'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { useAgentSkillGrants } from './use-agent-skill-grants'

const PINNED_SKILLS_MAX = 10
export const PINNED_SKILLS_TITLE = 'Pinned Skills'

export function usePinnedSkillEdits(agent: Agent) {
  const edits = useEdits(pinnedOf(agent))
  useUnsavedWarning(edits.isDirty)
  const changesOver = (stored: Agent): Partial<Agent> =>
    edits.isDirty ? { other_config: withPinned(stored.other_config, edits.over(pinnedOf(stored)).pinned) } : {}
  return { ...edits, changesOver }
}

function pinnedOf({ other_config }: Agent) {
  return { pinned: other_config?.pinned_skills ?? [] }
}

interface PinnedSkillsSectionProps {
  agentId: string
  edits: ReturnType<typeof usePinnedSkillEdits>
  onUpdate: UpdateAgent
}

/** The skills that stand in every prompt. These few texts are the same in every language. */
export function PinnedSkillsSection({ agentId, edits, onUpdate }: PinnedSkillsSectionProps) {
  const { skills } = useAgentSkillGrants(agentId)
  const { values, isDirty, changesOver, change, saving, save } = edits
  const { pinned } = values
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
        isDirty && (
          <Button type="button" size="sm" disabled={saving} onClick={() => save(() => onUpdate(changesOver))}>
            {saving ? 'Saving...' : 'Save'}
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
              <li key={slug} ref={handFocusOn} className="min-w-0">
                <button
                  type="button"
                  aria-label={`Remove ${name}`}
                  onClick={() => change({ pinned: pinned.filter((one) => one !== slug) })}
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
        <Select value="" onValueChange={(slug) => change({ pinned: [...pinned, slug] })}>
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

/** Everything else in the record travels back unchanged. */
function withPinned(config: OtherConfig | undefined, pinned: string[]): OtherConfig {
  const { pinned_skills, ...rest } = config ?? {}
  return pinned.length > 0 ? { ...rest, pinned_skills: pinned } : rest
}
