import { Field } from '@/foundation/form/fields'
import { useUnfinishedText } from '@/foundation/form/unfinished-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { Checkbox } from '@/foundation/ui/checkbox'
import { ChipField } from '@/foundation/ui/chip-field'
import { DataState } from '@/foundation/ui/data-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useZaloContacts } from './use-zalo-contacts'
import { ZaloContactLine, ZaloContactTabs } from './zalo-contact-tabs'

interface ZaloContactsPickerProps {
  instanceId: string
  isSignedIn: boolean
  /** Ids of users and groups, in the order chosen. */
  value: string[]
  /** Gets undefined instead of an empty list, which would be stored. */
  onChange: (ids: string[] | undefined) => void
}

/** Selects who may talk with a personal account: friends and groups from a list, or ids typed by hand. */
export function ZaloContactsPicker({ instanceId, isSignedIn, value, onChange }: ZaloContactsPickerProps) {
  const { t } = useTexts('zalo')
  const query = useZaloContacts(instanceId, isSignedIn)
  const typing = useUnfinishedText()
  const contacts = query.data ? [...query.data.friends, ...query.data.groups] : []
  const names = new Map(contacts.map(({ id, name }) => [id, name]))
  const change = (ids: string[]) => onChange(ids.length ? ids : undefined)
  const toggle = (id: string, ticked: boolean) => change(ticked ? [...value, id] : value.filter((one) => one !== id))

  if (!isSignedIn)
    return (
      <Field group label={t('contacts.allowedUsers')}>
        {() => <p className="text-muted-foreground text-sm">{t('contacts.completeQrLogin')}</p>}
      </Field>
    )
  return (
    <div className="flex flex-col gap-3">
      <Field label={t('contacts.allowedUsers')} hint={t('contacts.idsHint')}>
        {({ id, 'aria-describedby': notes }) => (
          <ChipField
            id={id}
            aria-describedby={notes}
            value={value}
            onChange={change}
            {...typing}
            placeholder={t('contacts.addManually')}
            renderValue={(one) => <span title={one}>{names.get(one) || one}</span>}
          />
        )}
      </Field>
      <DataState query={query} skeleton={<TableSkeleton rows={6} />}>
        {(loaded) => (
          <ZaloContactTabs contacts={loaded}>
            {(contact) => (
              // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is a control
              <label className="flex h-9 cursor-pointer items-center gap-2.5 rounded-md px-2 text-sm hover:bg-muted">
                <Checkbox
                  checked={value.includes(contact.id)}
                  onCheckedChange={(ticked) => toggle(contact.id, ticked)}
                />
                <ZaloContactLine contact={contact} />
              </label>
            )}
          </ZaloContactTabs>
        )}
      </DataState>
    </div>
  )
}
