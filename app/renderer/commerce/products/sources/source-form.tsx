import { z } from 'zod'
import { TextField } from '@/foundation/form/fields'
import { Form } from '@/foundation/form/form'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { useCreateCommerceSource } from '../use-commerce-sources'

const MIN_SECRET_LENGTH = 32

const schema = z.object({
  account_ref: z.string().trim().min(1).max(200),
  // Sent unchanged, but surrounding spaces don't count: they make the secret no harder to guess.
  webhook_secret: z
    .string()
    .max(512)
    .refine((secret) => secret.trim().length >= MIN_SECRET_LENGTH, {
      error: () => translator.t('common:invalid.tooShort', { minimum: MIN_SECRET_LENGTH }),
    }),
  freshness_seconds: z.int().min(30).max(604_800),
})

/** Connects a shop. Its secret is only kept in the form, until it is sent or the form is closed. */
export function SourceForm({ onClose }: { onClose: () => void }) {
  const { t } = useTexts('product-catalog')
  const create = useCreateCommerceSource()
  const form = useForm(schema, { account_ref: '', webhook_secret: '', freshness_seconds: 900 })
  return (
    <Form
      form={form}
      onSubmit={(values) =>
        create.mutateAsync({
          ...values,
          provider: 'generic_webhook',
          sync_mode: 'webhook',
          price_authority: true,
          inventory_authority: true,
        })
      }
      onSaved={onClose}
      className="flex flex-col gap-4 rounded-lg border border-border bg-surface p-4"
    >
      <h3 className="font-semibold text-base">{t('commerce.addSource')}</h3>
      <TextField
        {...form.field('account_ref')}
        spellCheck={false}
        label={t('commerce.accountRef')}
        placeholder={t('commerce.accountRefPlaceholder')}
        maxLength={200}
        autoFocus
      />
      <TextField
        {...form.field('webhook_secret')}
        label={t('commerce.secretRef')}
        placeholder={t('commerce.secretPlaceholder')}
        hint={t('commerce.secretHelp')}
        type="password"
        autoComplete="new-password"
        maxLength={512}
      />
      <NumberField {...form.field('freshness_seconds')} label={t('commerce.freshnessSeconds')} min={30} max={604_800} />
      <div className="flex justify-end gap-2">
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onClose}>
          {t('actions.cancel')}
        </Button>
        <Button type="submit" loading={form.isSaving}>
          {t('commerce.createSource')}
        </Button>
      </div>
    </Form>
  )
}
