import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Card, CardContent, CardTitle } from '@/foundation/ui/card'
import { DataState } from '@/foundation/ui/data-state'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Switch } from '@/foundation/ui/switch'
import { shownSkills } from './skill-order'
import { type AgentSkill, useAgentSkillGrants, useSwitchSkill } from './use-agent-skill-grants'

/** What the agent may be taught. A switch takes effect at once. */
export function AgentSkillsSection({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const { query } = useAgentSkillGrants(agentId)
  const [filter, setFilter] = useState('')
  const granted = query.data?.filter((skill) => skill.granted).length
  return (
    <Card>
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 px-4">
        <CardTitle>
          {t('detail.skills.title')}
          {query.data && (
            <span className="font-normal text-muted-foreground tabular-nums">
              {' '}
              ({granted}/{query.data.length})
            </span>
          )}
        </CardTitle>
        <SearchInput value={filter} onChange={setFilter} placeholder={t('detail.skills.filter')} />
      </div>
      <CardContent>
        <DataState
          query={query}
          skeleton={<TableSkeleton rows={4} />}
          isEmpty={(skills) => skills.length === 0}
          empty={<Note>{t('detail.skills.empty')}</Note>}
        >
          {(skills) => {
            const shown = shownSkills(skills, filter)
            return shown.length === 0 ? (
              <Note>{t('detail.skills.noMatch')}</Note>
            ) : (
              <ul className="max-h-75 divide-y divide-border overflow-y-auto rounded-lg border border-border">
                {shown.map((skill) => (
                  <SkillRow key={skill.id} agentId={agentId} skill={skill} />
                ))}
              </ul>
            )
          }}
        </DataState>
      </CardContent>
    </Card>
  )
}

const VISIBILITY_LOOKS: Record<string, BadgeVariant> = { public: 'success', internal: 'secondary' }

function SkillRow({ agentId, skill }: { agentId: string; skill: AgentSkill }) {
  const { t } = useTexts('agents')
  const change = useSwitchSkill(agentId, skill.id)
  return (
    <li className="flex items-center gap-3 px-3 py-2">
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5 text-sm">
          <span className="font-medium">{skill.name}</span>
          <Badge variant={VISIBILITY_LOOKS[skill.visibility] ?? 'outline'}>{skill.visibility}</Badge>
          {skill.is_system && <Badge variant="info">{t('detail.skills.system')}</Badge>}
        </div>
        {skill.description && (
          <p title={skill.description} className="truncate text-muted-foreground text-xs">
            {skill.description}
          </p>
        )}
      </div>
      {skill.is_system ? (
        <span className="shrink-0 text-muted-foreground text-xs">{t('detail.skills.alwaysAvailable')}</span>
      ) : (
        <Switch
          size="sm"
          checked={skill.granted}
          disabled={change.isRunning}
          aria-label={skill.name}
          onCheckedChange={change.start}
        />
      )}
    </li>
  )
}

function Note({ children }: { children: string }) {
  return <p className="px-3 py-6 text-center text-muted-foreground text-sm">{children}</p>
}
