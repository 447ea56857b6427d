import { useRef, useState } from 'react'
import type { Form } from '@/foundation/form/use-form'
import { announce } from '@/foundation/ui/announcer'
import { type Customer, useCustomers } from '@/inbox/customers/use-customers'
import type { Order } from '../use-orders'
import type { OrderFormValues } from './order-form-values'

/** Of those that a search finds. */
export const MOST_CUSTOMERS = 50

export type ChosenCustomer = ReturnType<typeof useChosenCustomer>

/**
 * The customer of the order, searched among all. The record is kept from the moment of the choice: later searches list
 * others, and the order takes gender and birthday from it.
 */
export function useChosenCustomer(form: Form<OrderFormValues>, order: Order | undefined) {
  const [search, setSearch] = useState('')
  const query = useCustomers({ search: search.trim() || undefined, limit: MOST_CUSTOMERS, offset: 0 })
  const [picked, setPicked] = useState<Customer>()
  const listed = query.data?.items ?? []
  const { customer_id: id } = form.values
  const customer = picked?.id === id ? picked : listed.find((one) => one.id === id)

  /** The latest choice, whose customer may still be looked for. */
  const latest = useRef({})

  /** Begins a choice. What it returns takes the customer, unless another choice was begun since. */
  function beginChoice() {
    const choice = {}
    latest.current = choice
    const before = { ...form.getValues().recipient }
    const former = { recipient_name: picked?.display_name, recipient_phone: picked?.phone }
    return (next: Customer) => {
      if (latest.current !== choice) return
      setPicked(next)
      form.set('customer_id', next.id)
      // The recipient of an order that exists was chosen by somebody.
      if (order) return
      const typed = form.getValues().recipient
      const found = { recipient_name: next.display_name, recipient_phone: next.phone }
      for (const name of ['recipient_name', 'recipient_phone'] as const) {
        // What was typed since is meant as it stands, and what came with the former customer goes with them.
        const isTyped = typed[name] !== before[name] || (!found[name] && typed[name] !== former[name])
        if (!isTyped) form.set(`recipient.${name}`, found[name] ?? '')
      }
    }
  }

  function choose(chosenId: string) {
    const next = listed.find((one) => one.id === chosenId)
    if (next) beginChoice()(next)
  }

  /** Waits for what the search finds: Enter often comes before the answer. */
  async function takeOnly(orOpen: (count: number) => void) {
    const take = beginChoice()
    const { data, isPlaceholderData } = await query.refetch({ cancelRefetch: false })
    const [first, ...others] = (!isPlaceholderData && data?.items) || []
    if (others.length > 0) return orOpen(others.length + 1)
    if (!first) return
    take(first)
    announce(first.display_name)
  }

  return { customer, listed, query, search, setSearch, choose, takeOnly }
}
