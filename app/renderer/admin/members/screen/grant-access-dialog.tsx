import { SelectField } from '@/foundation/form/fields'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { AGENT_ACCESS_ROLES, type AgentAccessRole } from '../agent-access'
import { useGrantAccess } from '../use-agent-access'
import { nameOfMember, type TenantUser } from '../use-members'

interface Choice {
  userId: string
  role: AgentAccessRole
}

interface GrantAccessDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  agentId: string
  members: TenantUser[]
  /** Kept when the dialog closes, since the next grant often has the same role. */
  choice: Choice
  onChange: (choice: Choice) => void
}

export function GrantAccessDialog({ agentId, members, choice, onChange, ...dialog }: GrantAccessDialogProps) {
  const { t } = useTexts('admin')
  const grant = useGrantAccess(agentId)

  async function send() {
    if (!choice.userId) return toast.error(t('agents.selectUserPrompt'))
    const isGranted = await grant.mutateAsync(choice).then(
      () => true,
      () => false,
    )
    if (!isGranted) return
    onChange({ ...choice, userId: '' })
    dialog.onOpenChange(false)
  }

  return (
    <TitledDialog
      {...dialog}
      saving={grant.isPending}
      title={t('agents.grantAccess')}
      description={t('agents.grantDescription')}
    >
      <SelectField
        label={t('common.labels.user')}
        placeholder={t('agents.selectUser')}
        value={choice.userId}
        onChange={(userId) => onChange({ ...choice, userId })}
        choices={members.map((member) => ({
          value: member.user_id,
          label: `${nameOfMember(member)} (${member.email || t('agents.noEmail')})`,
        }))}
      />
      <SelectField<AgentAccessRole>
        label={t('common.labels.accessLevel')}
        placeholder={t('agents.selectRole')}
        value={choice.role}
        onChange={(role) => onChange({ ...choice, role })}
        choices={AGENT_ACCESS_ROLES.map((value) => ({ value, label: t(`common.accessLevels.${value}`) }))}
      />
      <DialogFooter>
        <Button type="button" variant="outline" disabled={grant.isPending} onClick={() => dialog.onOpenChange(false)}>
          {t('common:cancel')}
        </Button>
        <Button type="button" loading={grant.isPending} onClick={send}>
          {t('agents.grantAccess')}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}
