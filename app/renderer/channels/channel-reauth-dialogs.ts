import type { ComponentType } from 'react'
import { ZaloPersonalQrDialog, type ZaloPersonalQrDialogProps } from './zalo-personal-qr-dialog'

/** By channel type, the window that signs a channel in again. `REAUTH_CHANNEL_TYPES` tells which types have one. */
export const CHANNEL_REAUTH_DIALOGS: Record<string, ComponentType<ZaloPersonalQrDialogProps> | undefined> = {
  zalo_personal: ZaloPersonalQrDialog,
}
