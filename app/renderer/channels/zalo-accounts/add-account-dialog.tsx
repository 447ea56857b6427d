import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { useChannelChanges } from '../use-channel-instances'

interface AddAccountDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Adds an account by its name. Its card offers the sign-in afterwards. */
export function AddAccountDialog({ open, onOpenChange }: AddAccountDialogProps) {
  const { t } = useTexts('zalo')
  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} size="small" title={t('accounts.add')}>
      <AddAccount onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

const schema = z.object({ name: z.string().trim().min(1).max(100) })

function AddAccount({ onClose }: { onClose: () => void }) {
  const { t } = useTexts('zalo')
  const form = useForm(schema, { name: '' })
  const { createInstance } = useChannelChanges()
  const [error, setError] = useState('')

  async function create({ name }: { name: string }) {
    setError('')
    const account = { name, display_name: name, channel_type: 'zalo_personal', agent_id: '', enabled: true }
    await createInstance.mutateAsync(account).catch((failure) => {
      setError(getMutationErrorMessage(failure))
      throw failure
    })
  }

  return (
    <Form form={form} onSubmit={create} onSaved={onClose}>
      <TextField {...form.field('name')} maxLength={100} label={t('accounts.name')} hint={t('accounts.independent')} />
      {error && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{error}</AlertDescription>
        </Alert>
      )}
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('accounts.add')} />
    </Form>
  )
}
