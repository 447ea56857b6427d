import type { ChannelFieldSchema } from '../fields/channel-field-schema'
import { CHANNEL_CONFIG_FIELDS } from '../fields/channel-fields'

type ConfigGroup = 'network' | 'limits' | 'streaming' | 'behavior' | 'features' | 'access'

/** In display order. Settings that no group matches aren't shown in the dialog. */
const GROUPS: [ConfigGroup, RegExp][] = [
  ['network', /^(api_server|proxy|domain|connection_mode|webhook_port|webhook_path|webhook_url)$/],
  ['limits', /^(history_limit|media_max_mb|text_chunk_limit)$/],
  ['streaming', /^(dm_stream|group_stream|draft_transport|reasoning_stream|native_stream|debounce_delay|thread_ttl)$/],
  ['behavior', /^(reaction_level|link_preview|block_reply|render_mode|topic_session_mode)$/],
  ['features', /^(features\.|auto_react_options\.|first_inbox_message$|private_reply_message$)/],
  ['access', /^(allow_from|group_allow_from)$/],
]

/** The settings of a channel type for the advanced dialog, in groups. */
export function groupAdvancedConfigFields(channelType: string): [ConfigGroup, ChannelFieldSchema[]][] {
  const fields = CHANNEL_CONFIG_FIELDS[channelType] ?? []
  return GROUPS.map(([group, keys]): [ConfigGroup, ChannelFieldSchema[]] => [
    group,
    fields.filter(({ key }) => keys.test(key)),
  ]).filter(([, members]) => members.length > 0)
}
