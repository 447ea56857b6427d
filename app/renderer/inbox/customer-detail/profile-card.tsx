import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Fact, Facts, FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { CopyDetail } from '@/inbox/customers/copy-detail'
import { formatDateOfBirth, formatGenderLabel, resolveStaffName } from '@/inbox/customers/customer-texts'
import { useAssignStaff } from '@/inbox/customers/use-customer-changes'
import type { Customer } from '@/inbox/customers/use-customers'
import { useStaff, useStaffChoices } from '@/inbox/customers/use-staff'

export function ProfileCard({ customer }: { customer: Customer }) {
  const { t, tOr } = useTexts('customers')
  const { id, tags, metadata, created_at } = customer
  const details = customer.retail_details ?? {}
  return (
    <FactsCard title={t('tabs.info')}>
      <Facts className="grid-cols-2 xl:grid-cols-2">
        <Fact label={t('summary.customerId')}>
          <span className="flex items-center gap-1">
            <code className="font-mono">{id.slice(0, 8)}...</code>
            <CopyDetail value={id} label={t('actions.copyId')} />
          </span>
        </Fact>
        <Fact label={t('fields.displayName')}>{customer.display_name}</Fact>
        <Fact label={t('fields.gender')}>{formatGenderLabel(customer.gender, tOr)}</Fact>
        <Fact label={t('fields.dateOfBirth')}>{formatDateOfBirth(details.date_of_birth) || t('notProvided')}</Fact>
        <Fact label={t('fields.referralCode')}>{details.referral_code || t('notProvided')}</Fact>
        <Fact label={t('retail.isBlock')}>
          <Badge variant={details.is_block ? 'destructive' : 'outline'}>
            {t(details.is_block ? 'retail.blockedBadge' : 'retail.normalBadge')}
          </Badge>
        </Fact>
        <Fact label={t('fields.assignedUserName')} className="max-sm:col-span-2">
          <StaffInCharge customer={customer} />
        </Fact>
        <Fact label={t('fields.levelName')}>{details.level_name || t('notProvided')}</Fact>
        {created_at && (
          <Fact label={t('fields.created')}>
            <LocalTime date={created_at} form="words" />
          </Fact>
        )}
      </Facts>
      <div>
        <h4 className="mb-1 text-muted-foreground text-xs">{t('sections.tags')}</h4>
        {tags?.length ? (
          <span className="flex flex-wrap gap-1">
            {tags.map((tag, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same tag may be there twice
              <Badge key={index} variant="secondary">
                {tag}
              </Badge>
            ))}
          </span>
        ) : (
          <span className="text-sm">{t('emptyTags')}</span>
        )}
      </div>
      {metadata && Object.keys(metadata).length > 0 && (
        <div>
          <h4 className="mb-1 text-muted-foreground text-xs">{t('customAttributes')}</h4>
          <pre className="wrap-anywhere whitespace-pre-wrap rounded-md bg-muted p-3 font-mono text-xs">
            {JSON.stringify(metadata, null, 2)}
          </pre>
        </div>
      )}
    </FactsCard>
  )
}

function StaffInCharge({ customer: { id, retail_details } }: { customer: Customer }) {
  const { t } = useTexts('customers')
  const { canWrite } = useRights()
  const members = useStaff()
  const assign = useAssignStaff(id)
  const stored = retail_details?.assigned_user_name
  const { staff, serverSearch } = useStaffChoices(stored)
  if (!canWrite) return resolveStaffName(stored, members) || t('notProvided')
  return (
    <Select value={stored ?? ''} onValueChange={assign.mutate} serverSearch={serverSearch}>
      <SelectTrigger aria-label={t('fields.assignedUserName')} className="mt-0.5">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="">{t('form.noStaff')}</SelectItem>
        {staff.map(({ value }) => (
          <SelectItem key={value} value={value}>
            {value}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
