import { setTimeout as wait } from 'node:timers/promises'
import { type Call, defineArea, RequestError } from '../area'
import { qrPicture } from '../samples/qr-picture'
import { ZALO_FRIENDS, ZALO_GROUPS, ZALO_PEOPLE, zaloRequests } from '../samples/zalo'
import { channelOf, channels, connect } from './channels'

interface ZaloState {
  /** The latest sign-in by channel id. It cancels the previous one. */
  signIns: Map<string, object>
  /** In the formats of Zalo: incoming requests are a list, outgoing ones an object by user id. */
  incoming: ReturnType<typeof zaloRequests>['incoming']
  outgoing: ReturnType<typeof zaloRequests>['outgoing']
}

/** The times until the first QR code, until a new one replaces it, and until it is scanned, in milliseconds. */
const SIGN_IN_DELAYS = [500, 3500, 2000] as const

/** Personal Zalo accounts, which sign in with a QR code. */
export const zalo = defineArea<ZaloState>({
  name: 'zalo',
  seed: () => ({ signIns: new Map(), ...zaloRequests() }),
  reads: {
    'zalo.personal.contacts': (call) => {
      requireSignedIn(call)
      return { friends: ZALO_FRIENDS, groups: ZALO_GROUPS }
    },
    'zalo.personal.findUser': (call) => {
      requireSignedIn(call)
      return ZALO_PEOPLE[String(call.params.phone).replace(/\D/g, '')] ?? {}
    },
    'zalo.personal.getIncomingFriendRequests': (call) => {
      requireSignedIn(call)
      return call.state.incoming
    },
    'zalo.personal.getSentFriendRequest': (call) => {
      requireSignedIn(call)
      return call.state.outgoing
    },
  },
  writes: {
    'zalo.personal.sendFriendRequest': (call) => {
      requireSignedIn(call)
      const { user_id, message } = call.params
      const person = Object.values(ZALO_PEOPLE).find((one) => one?.uid === user_id)
      call.state.outgoing[user_id] = {
        displayName: person?.display_name ?? '',
        fReqInfo: { message, time: Date.now() },
      }
    },
    'zalo.personal.acceptFriendRequest': (call) => {
      requireSignedIn(call)
      const { state, params } = call
      const left = state.incoming.filter(({ userId }) => userId !== params.user_id)
      if (left.length === state.incoming.length)
        throw new RequestError('NOT_FOUND', 'This person has not sent a friend request')
      state.incoming = left
    },
    'zalo.personal.qr.start': ({ state, params, stateOf, send }) => {
      const instance_id = String(params.instance_id)
      const channel = channelOf(stateOf(channels), instance_id)
      if (channel.instance.channel_type !== 'zalo_personal')
        throw new RequestError('INVALID_REQUEST', 'This channel does not sign in by a code')
      const signIn = {}
      state.signIns.set(instance_id, signIn)

      async function play() {
        for (const pause of SIGN_IN_DELAYS.slice(0, 2)) {
          await wait(pause, undefined, { ref: false })
          if (state.signIns.get(instance_id) !== signIn) return
          send('zalo.personal.qr.code', { instance_id, png_b64: qrPicture() })
        }
        await wait(SIGN_IN_DELAYS[2], undefined, { ref: false })
        if (state.signIns.get(instance_id) !== signIn) return
        Object.assign(channel.instance, { has_credentials: true, credentials: { cookie: 'zalo-session' } })
        channel.failedStatus = undefined
        connect({ state: stateOf(channels), send }, instance_id)
        send('zalo.personal.qr.done', { instance_id, success: true })
      }
      void play()
    },
  },
})

/** Throws if the channel's account isn't signed in to Zalo. */
function requireSignedIn({ params, stateOf }: Call<ZaloState>) {
  const { instance } = channelOf(stateOf(channels), params.instance_id)
  if (!instance.has_credentials) throw new RequestError('FAILED_PRECONDITION', 'The account is not signed in to Zalo')
}
