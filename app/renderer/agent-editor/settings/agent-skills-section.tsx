import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { SearchInput } from '@/foundation/ui/search-input'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Switch } from '@/foundation/ui/switch'
import { shownSkills } from './skill-order'
import { type AgentSkill, useAgentSkillGrants, useSwitchSkill } from './use-agent-skill-grants'

/** The skills that can be granted to the agent. A switch takes effect immediately. */
export function AgentSkillsSection({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const { query } = useAgentSkillGrants(agentId)
  const [filter, setFilter] = useState('')
  const granted = query.data?.filter((skill) => skill.granted).length
  return (
    <SettingsSection
      title={
        <>
          {t('detail.skills.title')}
          {query.data && (
            <span className="font-normal text-muted-foreground tabular-nums">
              {' '}
              ({granted}/{query.data.length})
            </span>
          )}
        </>
      }
      action={<SearchInput value={filter} onChange={setFilter} placeholder={t('detail.skills.filter')} />}
      layout="open"
    >
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={4} />}
        isEmpty={(skills) => skills.length === 0}
        empty={<Note>{t('detail.skills.empty')}</Note>}
      >
        {(skills) => <SkillList agentId={agentId} skills={skills} filter={filter} />}
      </DataState>
    </SettingsSection>
  )
}

function SkillList({ agentId, skills, filter }: { agentId: string; skills: AgentSkill[]; filter: string }) {
  const { t } = useTexts('agents')
  const [initiallyGranted] = useState(() => new Set(skills.filter(({ granted }) => granted).map(({ id }) => id)))
  const shown = shownSkills(skills, filter, initiallyGranted)
  if (shown.length === 0) return <Note>{t('detail.skills.noMatch')}</Note>
  return (
    <RowList className="max-h-75 overflow-y-auto">
      {shown.map((skill) => (
        <SkillRow key={skill.id} agentId={agentId} skill={skill} />
      ))}
    </RowList>
  )
}

const VISIBILITY_VARIANTS: Record<string, BadgeVariant> = { public: 'success', internal: 'secondary' }

function SkillRow({ agentId, skill }: { agentId: string; skill: AgentSkill }) {
  const { t, tOr } = useTexts('agents')
  const change = useSwitchSkill(agentId, skill.id)
  return (
    <ListRow
      title={skill.name}
      details={
        <>
          <Badge variant={VISIBILITY_VARIANTS[skill.visibility] ?? 'outline'}>
            {tOr(`skills:visibility.${skill.visibility}`, skill.visibility)}
          </Badge>
          {skill.is_system && <Badge variant="info">{t('detail.skills.system')}</Badge>}
          {skill.description && (
            <span title={skill.description} className="min-w-0 flex-1 truncate">
              {skill.description}
            </span>
          )}
        </>
      }
      facts={skill.is_system && t('detail.skills.alwaysAvailable')}
      actions={
        !skill.is_system && (
          <Switch size="sm" checked={skill.granted} aria-label={skill.name} onCheckedChange={change.mutate} />
        )
      }
    />
  )
}

function Note({ children }: { children: string }) {
  return <p className="px-3 py-6 text-center text-muted-foreground text-sm">{children}</p>
}
