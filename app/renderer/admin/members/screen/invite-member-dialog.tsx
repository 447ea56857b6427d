import { useState } from 'react'
import { ChoiceField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { addressProblemOf, inviteProblemOf } from '../invitation'
import { type Invitation, useInviteMember } from '../use-members'

interface InviteMemberDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function InviteMemberDialog({ open, onOpenChange }: InviteMemberDialogProps) {
  const { t } = useTexts('admin')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('users.inviteDialogTitle')}</DialogTitle>
          <DialogDescription>{t('users.inviteDialogDescription')}</DialogDescription>
        </DialogHeader>
        <InvitationForm onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

const ROLES = ['member', 'admin', 'viewer'] as const

function InvitationForm({ onClose }: { onClose: () => void }) {
  const { t } = useTexts('admin')
  const invite = useInviteMember()
  const form = useForm<Invitation>(undefined, { email: '', role: 'member' })
  const email = form.field('email')
  const [problem, setProblem] = useState<'emailRequired' | 'emailInvalid'>()

  async function send({ email, role }: Invitation) {
    const address = email.trim().toLowerCase()
    const found = addressProblemOf(address)
    setProblem(found)
    if (found) throw new Error(found)
    await invite.run({ email: address, role }).catch((failure) => {
      if (inviteProblemOf(failure) === 'emailInvalid') setProblem('emailInvalid')
      throw failure
    })
  }

  return (
    <Form form={form} onSubmit={send} onSaved={onClose}>
      <TextField
        {...email}
        type="email"
        autoComplete="email"
        autoFocus
        disabled={form.isSaving}
        label={t('users.email')}
        placeholder={t('users.emailPlaceholder')}
        error={problem && t(`users.${problem}`)}
        onChange={(text) => {
          setProblem(undefined)
          email.onChange(text)
        }}
      />
      <ChoiceField
        {...form.field('role')}
        disabled={form.isSaving}
        label={t('users.role')}
        placeholder={t('users.selectRole')}
        choices={ROLES.map((value) => ({ value, label: t(`users.roles.${value}`) }))}
      />
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t(form.isSaving ? 'users.sending' : 'users.sendInvite')}
      />
    </Form>
  )
}
