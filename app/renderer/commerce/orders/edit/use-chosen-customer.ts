import { useRef, useState } from 'react'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { announce } from '@/foundation/ui/announcer'
import { type Customer, useCustomers } from '@/inbox/customers/use-customers'
import type { Order } from '../use-orders'
import type { OrderFormValues } from './order-form-values'

/** The maximum number of search results. */
export const MAX_CUSTOMERS = 50

export type ChosenCustomer = ReturnType<typeof useChosenCustomer>

/**
 * The customer of the order, and the search for another one. The chosen record is kept, because later searches may not
 * contain it and the order copies its gender and birthday.
 */
export function useChosenCustomer(form: UseFormReturn<OrderFormValues>, order: Order | undefined) {
  const [search, setSearch] = useState('')
  const query = useCustomers({ search: search.trim() || undefined, limit: MAX_CUSTOMERS, offset: 0 })
  const [picked, setPicked] = useState<Customer>()
  const listed = query.data?.items ?? []
  const { customer_id: id } = form.values
  const customer = picked?.id === id ? picked : listed.find((one) => one.id === id)

  /** Identifies the latest choice. Its search may still be running. */
  const latest = useRef({})

  /**
   * Starts a choice. The returned function applies the found customer, unless another choice was started since then.
   */
  function beginChoice() {
    const choice = {}
    latest.current = choice
    const before = { ...form.getValues().recipient }
    const previous = { recipient_name: picked?.display_name, recipient_phone: picked?.phone }
    return (next: Customer) => {
      if (latest.current !== choice) return
      setPicked(next)
      form.setValue('customer_id', next.id)
      // The recipient of an existing order was entered on purpose.
      if (order) return
      const typed = form.getValues().recipient
      const found = { recipient_name: next.display_name, recipient_phone: next.phone }
      for (const name of ['recipient_name', 'recipient_phone'] as const) {
        // Text that was typed since the choice is kept. If the new customer has no value, only that of the previous
        // customer is removed.
        const isTyped = typed[name] !== before[name] || (!found[name] && typed[name] !== previous[name])
        if (!isTyped) form.setValue(`recipient.${name}`, found[name] ?? '')
      }
    }
  }

  function choose(chosenId: string) {
    const next = listed.find((one) => one.id === chosenId)
    if (next) beginChoice()(next)
  }

  /** Waits for the search results, because users often press Enter before they arrive. */
  async function chooseOnlyMatch(openList: (count: number) => void) {
    const applyChoice = beginChoice()
    const { data, isPlaceholderData } = await query.refetch({ cancelRefetch: false })
    const [first, ...others] = (!isPlaceholderData && data?.items) || []
    if (others.length > 0) return openList(others.length + 1)
    if (!first) return
    applyChoice(first)
    announce(first.display_name)
  }

  return { customer, listed, query, search, setSearch, choose, chooseOnlyMatch }
}
