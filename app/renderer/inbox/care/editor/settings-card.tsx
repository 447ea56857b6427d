import type { ReactNode } from 'react'
import { TextAreaField, TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { cn } from '@/foundation/ui/cn'
import { Switch } from '@/foundation/ui/switch'
import { CampaignTypeCards } from '../campaign-type'
import { type CareFormValues, delayToSeconds, formatCareDuration } from './care-form'

interface SettingsCardProps {
  form: UseFormReturn<CareFormValues>
  /** Rendered at the end of the card. */
  children: ReactNode
}

export function SettingsCard({ form, children }: SettingsCardProps) {
  const { t } = useTexts('customers')
  const { isEnabled, steps } = form.values
  const last = steps.at(-1)
  return (
    <Card>
      <CardHeader>
        <CardTitle>{t('care.detail.settings')}</CardTitle>
        <CardDescription>{t('care.detail.settingsDescription')}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <div className="flex items-start justify-between gap-4">
          <div className="text-sm">
            <p className="flex items-center gap-2 font-medium">
              {t('care.detail.status')}
              <span
                aria-hidden
                className={cn('size-2 rounded-full', isEnabled ? 'bg-success-solid' : 'bg-neutral-solid')}
              />
            </p>
            <p className="text-muted-foreground text-xs">{t('care.detail.statusHint')}</p>
          </div>
          <Switch
            aria-label={t('care.detail.toggle')}
            checked={isEnabled}
            onCheckedChange={(enabled) => form.setValue('isEnabled', enabled)}
          />
        </div>
        <TextField {...form.field('name')} required label={t('care.name')} placeholder={t('care.namePlaceholder')} />
        <TextAreaField
          {...form.field('description')}
          rows={2}
          label={t('care.detail.purpose')}
          placeholder={t('care.detail.purposePlaceholder')}
        />
        <CampaignTypeCards
          {...form.field('campaignType')}
          label={t('care.detail.behavior')}
          descriptions={{ stop_on_reply: t('care.detail.stopOnReply'), continuous: t('care.detail.continuous') }}
        />
        <dl className="flex flex-col gap-1 rounded-md bg-muted p-3 text-sm">
          <div className="flex justify-between gap-3">
            <dt className="text-muted-foreground">{t('care.detail.totalMessages')}</dt>
            <dd>{t('care.messagesCount', { count: steps.length })}</dd>
          </div>
          <div className="flex justify-between gap-3">
            <dt className="text-muted-foreground">{t('care.detail.duration')}</dt>
            <dd>{formatCareDuration(last ? delayToSeconds(last) : 0, t)}</dd>
          </div>
        </dl>
        {children}
      </CardContent>
    </Card>
  )
}
