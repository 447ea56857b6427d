import { type ReactNode, useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { SearchInput } from '@/foundation/ui/search-input'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { VirtualList } from '@/foundation/ui/virtual-list'
import type { ZaloContact, ZaloContacts } from './use-zalo-contacts'

interface ZaloContactTabsProps {
  contacts: ZaloContacts
  children: (contact: ZaloContact) => ReactNode
}

/** An account's friends and groups, with a search by name or id. */
export function ZaloContactTabs({ contacts, children }: ZaloContactTabsProps) {
  const { t } = useTexts('zalo')
  const [search, setSearch] = useState('')
  const matchesSearch = createTextFilter(search)
  const found = (all: ZaloContact[]) => all.filter(({ id, name }) => matchesSearch(name, id))
  const lists = { friends: found(contacts.friends), groups: found(contacts.groups) }

  return (
    <div className="flex flex-col gap-2">
      <SearchInput
        value={search}
        onChange={setSearch}
        delay={0}
        placeholder={t('contacts.search')}
        className="sm:w-full"
      />
      <Tabs defaultValue="friends" className="gap-0">
        <TabsList>
          {(['friends', 'groups'] as const).map((kind) => (
            <TabsTrigger key={kind} value={kind}>
              {t(`contacts.${kind}`)} ({lists[kind].length})
            </TabsTrigger>
          ))}
        </TabsList>
        {(['friends', 'groups'] as const).map((kind) => (
          <TabsContent key={kind} value={kind}>
            {lists[kind].length ? (
              <VirtualList items={lists[kind]} getItemKey={({ id }) => id} rowHeight={36} className="h-72 py-1">
                {children}
              </VirtualList>
            ) : (
              <p className="flex h-72 items-center justify-center text-muted-foreground text-sm">
                {search ? t('contacts.noneMatch', { search }) : t('contacts.none')}
              </p>
            )}
          </TabsContent>
        ))}
      </Tabs>
    </div>
  )
}

/** The content of a contact's row, for lists with or without checkboxes. */
export function ZaloContactLine({ contact }: { contact: ZaloContact }) {
  const { t } = useTexts('zalo')
  return (
    <>
      <span className="min-w-0 flex-1 truncate">{contact.name || contact.id}</span>
      <span className="shrink-0 text-muted-foreground text-xs tabular-nums">
        {contact.members !== undefined
          ? t('contacts.membersCount', { count: contact.members })
          : contact.name && contact.id}
      </span>
    </>
  )
}
