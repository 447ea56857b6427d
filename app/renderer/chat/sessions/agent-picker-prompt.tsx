import { AgentAvatar } from '@/agents/agent-avatar'
import { NoAgents } from '@/agents/no-agents'
import { nameOfAgent } from '@/agents/use-agent-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { SearchableOptions } from '@/foundation/ui/searchable-options'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useActiveAgents } from './use-active-agents'

/** Replaces the composer until an agent is chosen. */
export function AgentPickerPrompt({ onSelect }: { onSelect: (agentKey: string) => void }) {
  const { t } = useTexts('chat')
  const { agents, query } = useActiveAgents()
  return (
    <section
      aria-labelledby="agent-picker-title"
      className="mx-auto mb-4 w-[calc(100%-2rem)] max-w-3xl rounded-xl border border-border bg-surface p-4 shadow-sm"
    >
      <h2 id="agent-picker-title" className="font-semibold text-base">
        {t('agentPicker.title')}
      </h2>
      <p className="text-muted-foreground text-sm">{t('agentPicker.description')}</p>
      <div className="mt-3">
        <DataState
          query={query}
          skeleton={
            <div className={GRID}>
              {[1, 2, 3, 4].map((index) => (
                <Skeleton key={index} className="h-13" />
              ))}
            </div>
          }
          isEmpty={() => agents.length === 0}
          empty={
            <p className="text-muted-foreground text-sm">{query.data?.length ? t('sidebar.noAgents') : <NoAgents />}</p>
          }
        >
          {() => (
            <SearchableOptions items={agents} textOf={nameOfAgent}>
              {(listed) => (
                <ul className={GRID}>
                  {listed.map((agent) => (
                    <li key={agent.agent_key}>
                      <button
                        type="button"
                        onClick={() => onSelect(agent.agent_key)}
                        className="flex w-full items-center gap-3 rounded-lg border border-border p-2 text-left transition-colors hover:border-border-strong hover:bg-muted"
                      >
                        <AgentAvatar agent={agent} className="size-9 text-lg" />
                        <span className="min-w-0">
                          <span className="block truncate font-medium text-sm">{nameOfAgent(agent)}</span>
                          {agent.is_default && (
                            <span className="block text-muted-foreground text-xs">{t('sidebar.defaultAgent')}</span>
                          )}
                        </span>
                      </button>
                    </li>
                  ))}
                </ul>
              )}
            </SearchableOptions>
          )}
        </DataState>
      </div>
    </section>
  )
}

const GRID = '-mx-1 grid max-h-60 grid-cols-1 gap-2 overflow-y-auto p-1 sm:grid-cols-2'
