import { useState } from 'react'
import { z } from 'zod'
import { SelectField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { getEmailError, getInviteError } from '../invitation'
import { useInviteMember } from '../use-members'

interface InviteMemberDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function InviteMemberDialog({ open, onOpenChange }: InviteMemberDialogProps) {
  const { t } = useTexts('admin')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('users.inviteDialogTitle')}
      description={t('users.inviteDialogDescription')}
    >
      <InvitationForm onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

const ROLES = ['member', 'admin', 'viewer'] as const

const schema = z.object({
  email: z
    .string()
    .trim()
    .toLowerCase()
    .superRefine((email, context) => {
      const error = getEmailError(email)
      if (error) context.addIssue({ code: 'custom', message: translator.t(`admin:users.${error}`) })
    }),
  role: z.enum(ROLES),
})

function InvitationForm({ onClose }: { onClose: () => void }) {
  const { t } = useTexts('admin')
  const invite = useInviteMember()
  const form = useForm(schema, { email: '', role: 'member' })
  const email = form.field('email')
  /** The email address that the server rejected as invalid. */
  const [rejectedEmail, setRejectedEmail] = useState<string>()

  const send = (invitation: z.infer<typeof schema>) =>
    invite.mutateAsync(invitation).catch((error) => {
      if (getInviteError(error) === 'emailInvalid') setRejectedEmail(form.getValues().email)
      throw error
    })

  return (
    <Form form={form} onSubmit={send} onSaved={onClose}>
      <TextField
        {...email}
        type="email"
        autoComplete="email"
        disabled={form.isSaving}
        label={t('users.email')}
        placeholder={t('users.emailPlaceholder')}
        error={email.error ?? (email.value === rejectedEmail ? t('users.emailInvalid') : undefined)}
      />
      <SelectField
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
