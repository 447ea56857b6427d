import { Lock, Settings } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { agentPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { MasterDetail } from '@/foundation/ui/master-detail'
import { SearchableOptions } from '@/foundation/ui/searchable-options'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { VirtualList } from '@/foundation/ui/virtual-list'
import { type AgentAccessRole, accessByMember } from '../agent-access'
import { type AgentEntry, useAgentAccess, useAgentEntries } from '../use-agent-access'
import { useMembers } from '../use-members'
import { AgentAccessRow } from './agent-access-row'
import { GrantAccessDialog } from './grant-access-dialog'
import { InheritedAccessDialog } from './inherited-access-dialog'

/** Shows which members may use an assistant and why, and lets the user change it. */
export function AgentAccessTab() {
  const { t } = useTexts('admin')
  const query = useAgentEntries()
  const [selectedId, setSelectedId] = useState('')
  const selected = query.data?.find(({ id }) => id === selectedId)
  const access = useAgentAccess(selectedId)

  function select(id: string) {
    // Clicking the selected assistant again refetches its access.
    if (id === selectedId) void access.refetch()
    setSelectedId(id)
  }

  return (
    <MasterDetail
      isOpen={!!selected}
      onBack={() => setSelectedId('')}
      list={
        <section className="flex flex-col gap-2">
          <h2 className="font-semibold text-base">{t('common.selectAgent')}</h2>
          <DataState
            query={query}
            skeleton={<TableSkeleton rows={4} />}
            errorTitle={() => t('common:errors.serverError')}
            isEmpty={(agents) => agents.length === 0}
            empty={<Note>{t('agents.none')}</Note>}
          >
            {(agents) => <AgentList agents={agents} selectedId={selectedId} onSelect={select} />}
          </DataState>
        </section>
      }
    >
      {selected ? <AccessCard agent={selected} access={access} /> : <Note>{t('agents.selectPrompt')}</Note>}
    </MasterDetail>
  )
}

function Note({ children }: { children: string }) {
  return (
    <p className="rounded-lg border border-border border-dashed px-4 py-10 text-center text-muted-foreground text-sm">
      {children}
    </p>
  )
}

interface AgentListProps {
  agents: AgentEntry[]
  selectedId: string
  onSelect: (id: string) => void
}

function AgentList({ agents, selectedId, onSelect }: AgentListProps) {
  return (
    <SearchableOptions items={agents} textOf={({ name }) => name}>
      {(listed) => (
        <ul className="flex max-h-[32rem] flex-col gap-0.5 overflow-y-auto">
          {listed.map(({ id, name, agentType }) => (
            <li key={id}>
              <button
                type="button"
                aria-pressed={id === selectedId}
                onClick={() => onSelect(id)}
                className={cn(
                  'flex min-h-11 w-full min-w-0 flex-col justify-center rounded-md px-3 py-1.5 text-left text-sm transition-colors',
                  id === selectedId ? 'bg-hover font-medium' : 'hover:bg-muted',
                )}
              >
                <span className="truncate">{name}</span>
                <span className="truncate text-muted-foreground text-xs uppercase">{agentType}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </SearchableOptions>
  )
}

function AccessCard({ agent, access }: { agent: AgentEntry; access: ReturnType<typeof useAgentAccess> }) {
  const { t } = useTexts('admin')
  const members = useMembers()
  const granting = useDialog()
  const inherited = useDialog<string>()
  const [choice, setChoice] = useState<{ userId: string; role: AgentAccessRole }>({ userId: '', role: 'view' })

  return (
    <section className="flex min-w-0 flex-col gap-4 rounded-lg border border-border bg-surface p-4">
      <header className="flex flex-wrap items-start justify-between gap-x-6 gap-y-3">
        <div className="min-w-0">
          <h2 className="wrap-anywhere font-semibold text-base">{agent.name}</h2>
          <p className="text-muted-foreground text-sm">{t('agents.description')}</p>
        </div>
        <div className="flex flex-wrap gap-2">
          <Link to={agentPath(agent.id)} className={buttonClasses({ variant: 'outline' })}>
            <Settings />
            {t('common.settings')}
          </Link>
          <Button type="button" onClick={() => granting.open(true)}>
            <Lock />
            {t('agents.grantAccess')}
          </Button>
        </div>
      </header>
      <h3 className="font-medium text-sm">{t('agents.permissions')}</h3>
      <DataState query={members} skeleton={<TableSkeleton />} errorTitle={() => t('common:errors.serverError')}>
        {(all) => (
          <DataState query={access} skeleton={<TableSkeleton />} errorTitle={() => t('common:errors.serverError')}>
            {(grants) => {
              const byMember = accessByMember(grants)
              return (
                <VirtualList
                  items={all}
                  getItemKey={(member) => member.user_id}
                  rowHeight={52}
                  className="@container/rows max-h-[max(24rem,calc(100dvh-22rem))] rounded-lg border border-border"
                  rowClassName="border-border not-last:border-b"
                >
                  {(member) => (
                    <AgentAccessRow
                      agentId={agent.id}
                      member={member}
                      access={byMember.get(member.user_id)}
                      onGrant={() => {
                        setChoice({ ...choice, userId: member.user_id })
                        granting.open(true)
                      }}
                      onExplain={inherited.open}
                    />
                  )}
                </VirtualList>
              )
            }}
          </DataState>
        )}
      </DataState>
      <GrantAccessDialog
        {...granting.dialog}
        agentId={agent.id}
        members={members.data ?? []}
        choice={choice}
        onChange={setChoice}
      />
      <InheritedAccessDialog {...inherited.dialog} team={inherited.subject ?? ''} />
    </section>
  )
}
