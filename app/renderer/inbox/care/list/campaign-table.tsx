import { Trash2 } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { careCampaignPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { buttonClasses } from '@/foundation/ui/button'
import { useDescribedBy } from '@/foundation/ui/described-by'
import { IconButton } from '@/foundation/ui/icon-button'
import { Switch } from '@/foundation/ui/switch'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { CampaignTypeBadge } from '../campaign-type'
import { type CareCampaign, useUpdateCareCampaign } from '../use-care-campaigns'

const COLUMNS = ['name', 'type', 'steps', 'status', 'actions'] as const

interface CampaignTableProps {
  campaigns: CareCampaign[]
  onDelete: (campaign: CareCampaign) => void
}

export function CampaignTable({ campaigns, onDelete }: CampaignTableProps) {
  const { t } = useTexts('customers')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          {COLUMNS.map((column) => (
            <TableHead key={column} actions={column === 'actions'}>
              {t(`care.table.${column}`)}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {campaigns.map((campaign) => (
          <CampaignRow key={campaign.id} campaign={campaign} onDelete={() => onDelete(campaign)} />
        ))}
      </TableBody>
    </Table>
  )
}

function CampaignRow({ campaign, onDelete }: { campaign: CareCampaign; onDelete: () => void }) {
  const { t } = useTexts('customers')
  const navigate = useNavigate()
  const update = useUpdateCareCampaign()
  const { id, name, description, campaignType, isEnabled } = campaign
  const steps = campaign.steps ?? []
  const hasAi = steps.some(({ messageType }) => messageType === 'agent_prompt')
  return (
    <TableRow onClick={() => navigate(careCampaignPath(id))}>
      <TableCell>
        <Link
          to={careCampaignPath(id)}
          onClick={(event) => event.stopPropagation()}
          className="wrap-anywhere font-medium hover:underline"
        >
          {name || t('care.unnamed')}
        </Link>
        {description && (
          <span className="line-clamp-2 md:line-clamp-1 text-muted-foreground text-xs">{description}</span>
        )}
      </TableCell>
      <TableCell>
        <CampaignTypeBadge type={campaignType} />
      </TableCell>
      <TableCell>
        <span className="flex items-center gap-2">
          <Badge variant="outline">{t('care.messagesCount', { count: steps.length })}</Badge>
          {steps.length > 0 && (
            <span
              title={t(hasAi ? 'care.aiHint' : 'care.fixedHint')}
              className="whitespace-nowrap text-muted-foreground text-xs max-md:hidden"
            >
              {t(hasAi ? 'care.ai' : 'care.fixed')}
            </span>
          )}
        </span>
      </TableCell>
      <TableCell className="cursor-auto" onClick={(event) => event.stopPropagation()}>
        <span
          title={t(isEnabled ? 'care.clickToDisable' : 'care.clickToEnable')}
          className="flex w-fit items-center gap-2 text-sm"
        >
          <Switch
            aria-label={`${t('care.table.status')}: ${name || t('care.unnamed')}`}
            checked={isEnabled}
            onCheckedChange={(enabled) =>
              update.mutate({
                id,
                buildInput: ({ name, campaignType, steps }) => ({ name, campaignType, steps, isEnabled: enabled }),
              })
            }
          />
          <span className="whitespace-nowrap max-md:hidden">{t(isEnabled ? 'care.active' : 'care.disabled')}</span>
        </span>
      </TableCell>
      <TableActions>
        <DetailsLink to={careCampaignPath(id)} />
        <IconButton label={t('care.delete')} onClick={onDelete}>
          <Trash2 />
        </IconButton>
      </TableActions>
    </TableRow>
  )
}

function DetailsLink({ to }: { to: string }) {
  const { t } = useTexts('customers')
  return (
    <Link to={to} aria-describedby={useDescribedBy()} className={buttonClasses({ variant: 'ghost', size: 'sm' })}>
      {t('care.details')}
    </Link>
  )
}
