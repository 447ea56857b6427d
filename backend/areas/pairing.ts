import type { PairedDevice, PairingRequest } from '@/operations/pairing/use-pairings'
import { type Call, defineArea, notFound } from '../area'

export interface PairingState {
  pending: PairingRequest[]
  paired: PairedDevice[]
}

/** The chat accounts that may talk with the agents, and requests for this access. */
export const pairing = defineArea<PairingState>({
  name: 'pairing',
  seed: ({ slug }) => (slug === 'lotus-coffee' ? samplePairings() : { pending: [], paired: [] }),
  reads: { 'device.pair.list': ({ state }) => state },
  writes: {
    'device.pair.approve': (call) => {
      const { channel, sender_id } = removeRequest(call)
      const device = { channel, sender_id, paired_at: new Date().toISOString(), paired_by: call.user.id }
      call.state.paired.unshift(device)
    },
    'device.pair.deny': (call) => {
      removeRequest(call)
    },
    'device.pair.revoke': ({ state, params }) => {
      const index = state.paired.findIndex(
        ({ sender_id, channel }) => sender_id === params.senderId && channel === params.channel,
      )
      if (index === -1) throw notFound('Device')
      state.paired.splice(index, 1)
    },
  },
})

function removeRequest({ state, params, send }: Call<PairingState>): PairingRequest {
  const index = state.pending.findIndex(({ code }) => code === params.code)
  const request = state.pending[index]
  if (!request) throw notFound('Pairing request')
  state.pending.splice(index, 1)
  send('device.pair.resolved', { code: request.code })
  return request
}

function samplePairings(): PairingState {
  const ago = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
  return {
    pending: [
      { code: 'K7QF-2MXD', channel: 'telegram', sender_id: '386246614', chat_id: '-1001482236', created_at: ago(0.2) },
      { code: 'P3WZ-9RTB', channel: 'slack', sender_id: 'U05NEWBIE41', created_at: ago(26) },
    ],
    paired: [
      { channel: 'telegram', sender_id: '386246616', paired_at: ago(70), paired_by: 'user-owner' },
      { channel: 'slack', sender_id: 'U02LOTUS7', paired_at: ago(400), paired_by: 'user-admin' },
      { channel: 'browser', sender_id: 'b1f7c6d0-3a52-4a51-8f0b-0c9be2a1d7f4', paired_at: ago(900) },
    ],
  }
}
