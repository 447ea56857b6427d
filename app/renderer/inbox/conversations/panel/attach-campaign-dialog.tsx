import { useState } from 'react'
import type { AppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { type CareCampaign, useCareCampaigns } from '@/inbox/care/use-care-campaigns'

interface AttachCampaignDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  attach: AppMutation<string, unknown>
}

export function AttachCampaignDialog({ open, onOpenChange, attach }: AttachCampaignDialogProps) {
  const { t } = useTexts('customer-inbox')
  const campaigns = useCareCampaigns(open)
  const offered = campaigns.data?.filter(({ isEnabled }) => isEnabled) ?? []
  const [chosen, setChosen] = useState<string>()
  // If another user disables the selected campaign, nothing is selected. Otherwise the first one could be attached by
  // mistake.
  const chosenId = (chosen ? offered.find(({ id }) => id === chosen) : offered[0])?.id

  function apply(campaignId: string) {
    return attach.mutateAsync(campaignId).then(
      () => onOpenChange(false),
      // A toast shows the error; the selection stays.
      () => {},
    )
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      saving={attach.isPending}
      title={t('care.attachTitle')}
      description={t('care.attachDescription')}
    >
      <DataState
        query={campaigns}
        retryLabel={t('loading.retry')}
        skeleton={<Skeleton className="h-20" />}
        isEmpty={() => offered.length === 0}
        empty={
          <p className="rounded-md border border-border border-dashed px-3 py-4 text-center text-muted-foreground text-sm">
            {t('care.noneActive')}
          </p>
        }
      >
        {() => (
          <div className="flex max-h-60 flex-col gap-2 overflow-y-auto p-px">
            {offered.map((campaign) => (
              <CampaignCard
                key={campaign.id}
                campaign={campaign}
                chosen={campaign.id === chosenId}
                onChoose={() => setChosen(campaign.id)}
              />
            ))}
          </div>
        )}
      </DataState>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={attach.isPending} onClick={() => onOpenChange(false)}>
          {t('common:cancel')}
        </Button>
        <Button type="button" disabled={!chosenId} onClick={() => chosenId && apply(chosenId)}>
          {t('care.apply')}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}

interface CampaignCardProps {
  campaign: CareCampaign
  chosen: boolean
  onChoose: () => void
}

function CampaignCard({ campaign: { name, description, campaignType, steps }, ...choice }: CampaignCardProps) {
  const { t } = useTexts('customer-inbox')
  const stopsOnReply = campaignType === 'stop_on_reply'
  return (
    <ChoiceCard
      {...choice}
      title={name}
      badge={
        <Badge variant={stopsOnReply ? 'warning' : 'info'}>
          {t(stopsOnReply ? 'care.stopOnReply' : 'care.alwaysSend')}
        </Badge>
      }
      description={[description, t('care.steps', { count: steps?.length ?? 0 })].filter(Boolean).join(' · ')}
    />
  )
}
