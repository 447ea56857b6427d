import { Info, LockKeyhole, LockKeyholeOpen, ShieldCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow } from '@/foundation/ui/row-list'
import type { MemberAccess } from '../agent-access'
import { useRevokeAccess } from '../use-agent-access'
import { isManager, nameOfMember, type TenantUser } from '../use-members'

interface AgentAccessRowProps {
  agentId: string
  member: TenantUser
  /** Undefined if the member has no grant. */
  access: MemberAccess | undefined
  onGrant: () => void
  /** Called with the name of the team through which the member has access. */
  onExplain: (team: string) => void
}

export function AgentAccessRow({ agentId, member, access, onGrant, onExplain }: AgentAccessRowProps) {
  const { t } = useTexts('admin')
  const revoke = useRevokeAccess(agentId)
  const { user_id: userId } = member
  const explain = () => onExplain(access?.teams[0] || t('agents.unknownTeam'))

  let details: ReactNode = <i>{t('agents.noAccess')}</i>
  if (isManager(member)) details = <i>{t('agents.adminBypass')}</i>
  else if (access)
    details = (
      <>
        {access.isDirect && <Badge variant="outline">{t('agents.directAccess')}</Badge>}
        {access.teams.map((team, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two teams may have the same name
          <Badge key={index} variant="outline">
            {t('agents.inheritedFrom', { team })}
          </Badge>
        ))}
      </>
    )

  let actions: ReactNode = (
    <Button type="button" variant="outline" size="sm" onClick={onGrant}>
      <LockKeyholeOpen />
      {t('agents.grant')}
    </Button>
  )
  if (isManager(member))
    actions = (
      <Badge variant="outline" className="mr-1">
        <ShieldCheck />
        {t('agents.fullAccess')}
      </Badge>
    )
  else if (access)
    actions = (
      <>
        {!access.isDirect && (
          <IconButton label={t('agents.revokeInheritedDesc', { team: access.teams[0] })} onClick={explain}>
            <Info />
          </IconButton>
        )}
        <Button
          type="button"
          variant="ghost"
          size="sm"
          className="text-danger"
          onClick={() => {
            if (!access.isDirect) return explain()
            return window.confirm(t('agents.revokeConfirm', { id: userId })) && revoke.mutate({ userId })
          }}
        >
          <LockKeyhole />
          {t('agents.revoke')}
        </Button>
      </>
    )

  return <ListRow as="div" title={nameOfMember(member)} details={details} actions={actions} />
}
