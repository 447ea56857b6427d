import { setTimeout as wait } from 'node:timers/promises'
import { defineArea, Refusal } from '../area'
import { qrPicture } from '../samples/qr-picture'
import { channels } from './channels'

interface ZaloState {
  /** By channel: the latest sign-in, which ends the ones before. */
  signIns: Map<string, object>
}

/** Milliseconds until the first code is there, until a fresh one takes its place, and until somebody has scanned it. */
const SIGN_IN = [500, 3500, 2000] as const

/** Personal Zalo accounts, which sign in by a code. */
export const zalo = defineArea<ZaloState>({
  name: 'zalo',
  seed: () => ({ signIns: new Map() }),
  writes: {
    'zalo.personal.qr.start': ({ state, params, of, send }) => {
      const { channels: all, connecting } = of(channels)
      const instance_id = String(params.instance_id)
      const channel = all.find(({ instance }) => instance.id === instance_id)
      if (channel?.instance.channel_type !== 'zalo_personal')
        throw new Refusal('INVALID_REQUEST', 'This channel does not sign in by a code')
      const signIn = {}
      state.signIns.set(instance_id, signIn)

      async function play() {
        for (const pause of SIGN_IN.slice(0, 2)) {
          await wait(pause, undefined, { ref: false })
          if (state.signIns.get(instance_id) !== signIn) return
          send('zalo.personal.qr.code', { instance_id, png_b64: qrPicture() })
        }
        await wait(SIGN_IN[2], undefined, { ref: false })
        if (state.signIns.get(instance_id) !== signIn || !channel) return
        Object.assign(channel.instance, { has_credentials: true, credentials: { cookie: 'zalo-session' } })
        channel.problem = undefined
        connecting.set(instance_id, Date.now())
        send('zalo.personal.qr.done', { instance_id, success: true })
      }
      void play()
    },
  },
})
