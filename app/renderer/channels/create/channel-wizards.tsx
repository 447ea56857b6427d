import type { ComponentType } from 'react'
import type { FullTextKey } from '@/foundation/texts/translator'
import { ZaloContactsPicker } from '../zalo/zalo-contacts-picker'
import type { AuthStepProps, ConfigStepProps } from './wizard-step'
import { ZaloQrAuthStep } from './zalo-qr-auth-step'

interface ChannelWizard {
  createLabel: FullTextKey
  formBanner: FullTextKey
  /** Settings that `ConfigStep` edits in a better way. */
  hiddenFields: string[]
  /** Signs in to the new channel. */
  AuthStep: ComponentType<AuthStepProps>
  /** Edits settings that need a signed-in channel, such as the allowed contacts. */
  ConfigStep: ComponentType<ConfigStepProps>
}

/** Types with two more steps after the channel has been created. */
export const CHANNEL_WIZARDS: Record<string, ChannelWizard | undefined> = {
  zalo_personal: {
    createLabel: 'channel-create:zaloPersonal.createLabel',
    formBanner: 'channel-create:zaloPersonal.formBanner',
    hiddenFields: ['allow_from'],
    AuthStep: ZaloQrAuthStep,
    ConfigStep: ({ instanceId, isSignedIn, values, onChange }) => (
      <ZaloContactsPicker
        instanceId={instanceId}
        isSignedIn={isSignedIn}
        value={(values.allow_from as string[] | undefined) ?? []}
        onChange={(ids) => onChange('allow_from', ids)}
      />
    ),
  },
}
