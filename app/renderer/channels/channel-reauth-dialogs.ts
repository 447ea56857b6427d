import type { ComponentType } from 'react'
import { ZaloPersonalQrDialog, type ZaloPersonalQrDialogProps } from './zalo-personal-qr-dialog'

/**
 * The sign-in dialog of each channel type. To check whether a type has one, use `REAUTH_CHANNEL_TYPES`, which doesn't
 * load the dialogs.
 */
export const CHANNEL_REAUTH_DIALOGS: Record<string, ComponentType<ZaloPersonalQrDialogProps> | undefined> = {
  zalo_personal: ZaloPersonalQrDialog,
}
