import { useState } from 'react'
import type { Form } from '@/foundation/form/use-form'
import { type Customer, useCustomers } from '@/inbox/customers/use-customers'
import type { Order } from '../use-orders'
import type { OrderFormValues } from './order-form-values'

export type ChosenCustomer = ReturnType<typeof useChosenCustomer>

/**
 * The customer of the order, searched among all. The record is kept from the moment of the choice: later searches list
 * others, and the order takes gender and birthday from it.
 */
export function useChosenCustomer(form: Form<OrderFormValues>, order: Order | undefined) {
  const [search, setSearch] = useState('')
  const { data, isLoading } = useCustomers({ search: search.trim() || undefined, limit: 50, offset: 0 })
  const [picked, setPicked] = useState<Customer>()
  const listed = data?.items ?? []
  const { customer_id: id, recipient } = form.values
  const customer = picked?.id === id ? picked : listed.find((one) => one.id === id)

  function choose(chosenId: string) {
    const next = listed.find((one) => one.id === chosenId)
    setPicked(next ?? picked)
    form.set('customer_id', chosenId)
    // The recipient of an order that exists was chosen by somebody.
    if (order || !next) return
    form.set('recipient', {
      ...recipient,
      recipient_name: next.display_name || recipient.recipient_name,
      recipient_phone: next.phone || recipient.recipient_phone,
    })
  }

  return { customer, listed, isLoading, search, setSearch, choose }
}
