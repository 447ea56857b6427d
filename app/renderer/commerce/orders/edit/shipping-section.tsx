import { useState } from 'react'
import { DateField } from '@/foundation/form/date-field'
import { Field, TextAreaField, TextField } from '@/foundation/form/fields'
import { MoneyField } from '@/foundation/form/money-field'
import { NumberField } from '@/foundation/form/number-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Switch } from '@/foundation/ui/switch'
import { FieldGrid, FormSection } from './form-section'
import { moneyField } from './money-binding'
import { amountOf, type OrderSectionProps } from './order-form-values'

/** The carrier, the package and the shipping costs. */
export function ShippingSection({ form, currency }: OrderSectionProps) {
  const { t } = useTexts('orders')
  const isFree = form.values.is_free_shipping
  /**
   * The value of `customer_pay_fee` to restore when shipping is no longer free. For an order that was stored as free it
   * is unknown: `true`, because otherwise the shop would keep paying unnoticed.
   */
  const [customerPaid, setCustomerPaid] = useState(true)
  const size = (name: 'package_length_cm' | 'package_width_cm' | 'package_height_cm'): FieldBinding<number> => ({
    ...form.field(name),
    onChange: (value) => form.setValue(name, amountOf(value)),
  })
  return (
    <FormSection title={t('form.shippingSection')} subtitle={t('form.carrierNamePlaceholder')}>
      <FieldGrid>
        <TextField
          {...form.field('carrier_name')}
          label={t('form.carrierName')}
          placeholder={t('form.carrierNamePlaceholder')}
        />
        <TextField
          {...form.field('tracking_code')}
          spellCheck={false}
          label={t('form.trackingCode')}
          placeholder={t('form.trackingCodePlaceholder')}
        />
        <TextField {...form.field('label_url')} type="url" label={t('form.labelUrl')} placeholder="https://..." />
        <TextAreaField {...form.field('packing_note')} rows={2} label={t('form.packingNote')} />
        <fieldset className="min-w-0 sm:col-span-2">
          <legend className="mb-1.5 font-medium text-sm">{t('detail.packageSize')}</legend>
          <div className="grid max-w-sm grid-cols-3 gap-2">
            <NumberField {...size('package_length_cm')} min={0} step="any" label={t('form.packageLength')} />
            <NumberField {...size('package_width_cm')} min={0} step="any" label={t('form.packageWidth')} />
            <NumberField {...size('package_height_cm')} min={0} step="any" label={t('form.packageHeight')} />
          </div>
        </fieldset>
        <TextField {...form.field('warehouse_name')} label={t('form.warehouseName')} />
        <MoneyField {...moneyField(form, 'shipment_fee')} currency={currency} label={t('form.shipmentFee')} />
        <TextField {...form.field('shipment_description')} label={t('form.shipmentDescription')} />
        <CaptionedSwitch {...form.field('charge_only_if_returned')} label={t('form.chargeOnlyIfReturned')} />
        <DateField {...form.field('estimate_delivery_date')} label={t('form.estimateDeliveryDate')} />
        <CaptionedSwitch
          {...form.field('is_free_shipping')}
          onChange={(free) => {
            if (free) setCustomerPaid(form.values.customer_pay_fee)
            // Free shipping is stored as paid by the shop.
            form.setValues({ is_free_shipping: free, customer_pay_fee: !free && customerPaid })
          }}
          label={t('form.freeShipping')}
          caption={t(isFree ? 'form.shippingIsFree' : 'form.shippingIsCharged')}
        />
        <CaptionedSwitch
          {...form.field('customer_pay_fee')}
          disabled={isFree}
          label={t('form.customerPayFee')}
          caption={t(form.values.customer_pay_fee ? 'form.customerPay' : 'form.shopPay')}
        />
        <MoneyField
          {...moneyField(form, 'shipping_amount')}
          currency={currency}
          disabled={isFree}
          label={t('form.shippingAmount')}
        />
        <TextField
          {...form.field('returned_reason')}
          label={t('form.returnedReason')}
          placeholder={t('form.returnedReasonPlaceholder')}
        />
      </FieldGrid>
    </FormSection>
  )
}

interface CaptionedSwitchProps extends FieldBinding<boolean> {
  label: string
  /** Describes the current state of the switch. */
  caption?: string
  disabled?: boolean
}

function CaptionedSwitch({ value, onChange, label, caption, disabled, name }: CaptionedSwitchProps) {
  return (
    <Field label={label} name={name} disabled={disabled}>
      {(control) => (
        <span className="flex h-control items-center gap-2.5 text-sm">
          <Switch {...control} checked={value} onCheckedChange={onChange} />
          {caption}
        </span>
      )}
    </Field>
  )
}
