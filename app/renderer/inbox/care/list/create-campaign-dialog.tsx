import { useState } from 'react'
import { z } from 'zod'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { CampaignTypeCards } from '../campaign-type'
import { useCreateCareCampaign } from '../use-care-campaigns'

interface CreateCampaignDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  onCreated: (id: string) => void
}

export function CreateCampaignDialog({ open, onOpenChange, onCreated }: CreateCampaignDialogProps) {
  const { t } = useTexts('customers')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('care.createTitle')}
      description={t('care.createDescription')}
    >
      <CreateForm onClose={() => onOpenChange(false)} onCreated={onCreated} />
    </TitledDialog>
  )
}

const schema = z.object({
  name: z
    .string()
    .trim()
    .min(1, { error: () => translator.t('customers:care.nameRequired') }),
  campaignType: z.enum(['stop_on_reply', 'continuous']),
})

interface CreateFormProps extends Pick<CreateCampaignDialogProps, 'onCreated'> {
  onClose: () => void
}

function CreateForm({ onClose, onCreated }: CreateFormProps) {
  const { t } = useTexts('customers')
  const create = useCreateCareCampaign()
  const form = useForm(schema, { name: '', campaignType: 'stop_on_reply' })
  // Also shown in a toast, which disappears while the user is still correcting the input.
  const [failure, setFailure] = useState('')
  const name = form.field('name')
  return (
    <Form
      form={form}
      onSubmit={(values) => {
        setFailure('')
        return create.mutateAsync({ ...values, description: '', isEnabled: false, steps: [] }).catch((error) => {
          setFailure(getMutationErrorMessage(error))
          throw error
        })
      }}
      onSaved={(response) => {
        onClose()
        if (response?.campaign?.id) onCreated(response.campaign.id)
      }}
    >
      {failure && (
        <Alert variant="destructive">
          <AlertDescription>{failure}</AlertDescription>
        </Alert>
      )}
      <TextField
        {...name}
        onChange={(text) => {
          setFailure('')
          name.onChange(text)
        }}
        required
        label={t('care.name')}
        placeholder={t('care.namePlaceholder')}
      />
      <CampaignTypeCards
        {...form.field('campaignType')}
        label={t('care.selectType')}
        descriptions={{
          stop_on_reply: t('care.stopOnReplyDescription'),
          continuous: t('care.continuousDescription'),
        }}
      />
      <p className="text-muted-foreground text-xs">{t('care.createNote')}</p>
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('care.create')} />
    </Form>
  )
}
