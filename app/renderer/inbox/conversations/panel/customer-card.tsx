import { ExternalLink, Link2, Pencil, Plus } from 'lucide-react'
import { Link } from 'react-router'
import { customerPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { useDialog } from '@/foundation/ui/use-dialog'
import { formatGenderLabel } from '@/inbox/customers/customer-texts'
import { getConversationDisplayName, getConversationSecondaryName } from '../conversation-names'
import type { InboxConversation, LinkedCustomer } from '../inbox-conversation'
import { initialsOf, PersonAvatar } from '../person-avatar'
import { type CustomerTask, InboxCustomerDialog } from './inbox-customer-dialog'
import { PanelFacts } from './panel-facts'

/** The conversation's customer, with buttons to create, edit or link the customer record. */
export function CustomerCard({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const { customer, contactHint } = conversation
  const task = useDialog<CustomerTask>()
  const name = customer?.displayName || getConversationDisplayName(conversation)
  const secondaryName = customer ? undefined : getConversationSecondaryName(conversation)
  return (
    <section className="flex flex-col gap-3 rounded-lg border border-border bg-surface p-3">
      <div className="flex items-center gap-3">
        <PersonAvatar picture={contactHint?.avatarUrl} initials={initialsOf(name)} className="size-11 text-base" />
        <div className="min-w-0">
          <h3 className="wrap-anywhere font-semibold text-base">{name}</h3>
          {secondaryName && (
            <p className="wrap-anywhere text-muted-foreground text-xs">
              {t('conversation.channelName', { name: secondaryName })}
            </p>
          )}
          <p className="truncate text-muted-foreground text-sm">
            {customer ? customer.email || customer.phone || t('customerPanel.profile') : t('customerPanel.notLinked')}
          </p>
        </div>
      </div>
      {customer ? (
        <Linked customer={customer} onStart={task.open} />
      ) : (
        <Unlinked gender={contactHint?.gender} onStart={task.open} />
      )}
      {task.subject && (
        <InboxCustomerDialog key={task.opening} {...task.dialog} task={task.subject} conversation={conversation} />
      )}
    </section>
  )
}

interface TaskStarter {
  onStart: (task: CustomerTask) => void
}

function Linked({ customer, onStart }: TaskStarter & { customer: LinkedCustomer }) {
  const { t, tOr } = useTexts('customer-inbox')
  return (
    <>
      <PanelFacts
        facts={[
          [t('customerPanel.email'), customer.email],
          [t('customerPanel.phone'), customer.phone],
          [t('customerPanel.gender'), formatGenderLabel(customer.gender, tOr)],
        ]}
      />
      <div className="flex gap-2">
        <Link to={customerPath(customer.id)} className={buttonClasses({ variant: 'outline', size: 'sm' })}>
          <ExternalLink />
          {t('customerPanel.viewProfile')}
        </Link>
        <Button
          type="button"
          variant="outline"
          size="sm"
          title={t('customerPanel.edit')}
          onClick={() => onStart('edit')}
        >
          <Pencil />
          {t('customerPanel.edit')}
        </Button>
      </div>
    </>
  )
}

function Unlinked({ gender, onStart }: TaskStarter & { gender?: string }) {
  const { t, tOr } = useTexts('customer-inbox')
  return (
    <>
      <PanelFacts facts={[[t('customerPanel.gender'), formatGenderLabel(gender, tOr)]]} />
      <p className="text-muted-foreground text-sm">{t('customerPanel.linkHint')}</p>
      <div className="flex flex-wrap gap-2">
        <Button type="button" size="sm" onClick={() => onStart('create')}>
          <Plus />
          {t('customerPanel.create')}
        </Button>
        <Button type="button" variant="outline" size="sm" onClick={() => onStart('link')}>
          <Link2 />
          {t('customerPanel.link')}
        </Button>
      </div>
    </>
  )
}
