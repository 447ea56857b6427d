import { Save } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { ROUTES } from '@/foundation/routes'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { RecordHeader } from '@/foundation/ui/record-header'
import { CampaignTypeBadge } from '../campaign-type'
import { type CareCampaign, useUpdateCareCampaign } from '../use-care-campaigns'
import { CARE_LINKED_FIELDS, careCampaignInput, careFormValues } from './care-form'
import { careFormSchema } from './care-form-schema'
import { DeleteCampaignCard } from './delete-campaign-card'
import { SettingsCard } from './settings-card'
import { Timeline } from './timeline'

interface CareCampaignEditorProps {
  campaign: CareCampaign
  onDelete: () => Promise<unknown>
}

export function CareCampaignEditor({ campaign, onDelete }: CareCampaignEditorProps) {
  const { t } = useTexts('customers')
  const update = useUpdateCareCampaign()
  const [stored] = useState(() => careFormValues(campaign))
  const form = useForm(careFormSchema, stored, { linkedFields: CARE_LINKED_FIELDS })
  const { name, isEnabled, campaignType, steps } = form.values
  const saveButton = (className?: string) => (
    <Button
      type="submit"
      loading={form.isSaving}
      className={className}
      onClick={() => {
        if (!form.isValid) toast.error(t('care.detail.reviewFirst'))
      }}
    >
      <Save />
      {t('care.detail.save')}
    </Button>
  )
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) =>
        update.mutateAsync({ id: campaign.id, buildInput: (now) => careCampaignInput(merge(careFormValues(now))) })
      }
      className="flex flex-col gap-5"
    >
      <RecordHeader
        pinned
        backTo={ROUTES.CUSTOMER_CARE_CAMPAIGNS}
        backLabel={t('care.detail.back')}
        name={name || t('care.detail.title')}
        status={
          <>
            <Badge variant={isEnabled ? 'default' : 'secondary'}>
              {t(isEnabled ? 'care.active' : 'care.disabled')}
            </Badge>
            <CampaignTypeBadge type={campaignType} />
          </>
        }
        controls={
          <>
            <Link to={ROUTES.CUSTOMER_CARE_CAMPAIGNS} className={buttonClasses({ variant: 'outline' })}>
              {t('care.detail.cancel')}
            </Link>
            {saveButton()}
          </>
        }
      />
      <div className="grid items-start gap-5 xl:grid-cols-[minmax(0,1fr)_20rem]">
        <Timeline
          steps={steps}
          stored={form.stored.steps}
          onChange={(next) => form.setValue('steps', next)}
          getError={form.getError}
        />
        <div className="flex min-w-0 flex-col gap-4">
          <SettingsCard form={form}>{saveButton('w-full')}</SettingsCard>
          <DeleteCampaignCard name={name} onDelete={onDelete} />
        </div>
      </div>
    </Form>
  )
}
