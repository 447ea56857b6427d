type AudioTagCategory = 'emotion' | 'pacing' | 'effect' | 'voice_quality'

export const AUDIO_TAG_CATEGORIES = ['all', 'emotion', 'pacing', 'effect', 'voice_quality'] as const

interface AudioTag {
  /** The tag as it is written in a text, such as "[laughs]". */
  tag: string
  category: AudioTagCategory
  description: string
}

const TAGS: Record<AudioTagCategory, [tag: string, description: string][]> = {
  emotion: [
    ['laughs', 'Natural laughter'],
    ['laughs softly', 'Quiet, gentle laughter'],
    ['giggles', 'Light, playful laughter'],
    ['crying', 'Voice broken by tears'],
    ['excited', 'Bright, energetic tone'],
    ['excitedly', 'Spoken with rising energy'],
    ['amazed', 'Full of wonder'],
    ['curious', 'Interested, questioning tone'],
    ['serious', 'Grave, measured tone'],
    ['panicked', 'Hurried and frightened'],
    ['mischievously', 'Playful, up to something'],
    ['sarcastic', 'Says the opposite of what is meant'],
    ['bored', 'Flat and uninterested'],
    ['reluctantly', 'Hesitant, unwilling'],
    ['trembling', 'Shaking voice'],
    ['gasp', 'Audible sharp intake of breath'],
    ['sighs', 'A long, audible sigh'],
    ['shouting', 'Loud, raised voice'],
  ],
  pacing: [
    ['very fast', 'Extremely quick speech'],
    ['fast', 'Quick speech'],
    ['very slow', 'Extremely slow speech'],
    ['slow', 'Slow speech'],
    ['pause', 'Brief pause in speech'],
    ['long pause', 'Longer pause / silence'],
    ['drawn out', 'Stretched words'],
    ['sarcastically, one painfully slow word at a time', 'Extremely slow sarcastic delivery'],
  ],
  effect: [
    ['cough', 'A short cough'],
    ['yawn', 'A tired yawn'],
    ['sniffles', 'Sniffing, as with a cold'],
    ['clears throat', 'Clearing the throat'],
    ['gasps', 'Sharp gasp'],
    ['exhales', 'Breathing out audibly'],
  ],
  voice_quality: [
    ['whispers', 'Quiet, hushed whisper'],
    ['whisper', 'Whispered tone'],
    ['tired', 'Worn out, low energy'],
    ['like a cartoon dog', 'Goofy, animated dog voice'],
    ['like dracula', 'Dramatic Transylvanian accent'],
    ['robotic', 'Mechanical, even voice'],
    ['sing-song', 'Melodic, up-and-down voice'],
    ['monotone', 'One unchanging pitch'],
    ['breathy', 'Soft voice with much air'],
    ['gruff', 'Rough, deep voice'],
  ],
}

/** The tags that expressive providers understand. */
export const AUDIO_TAGS: AudioTag[] = Object.entries(TAGS).flatMap(([category, tags]) =>
  tags.map(([tag, description]) => ({ tag: `[${tag}]`, category: category as AudioTagCategory, description })),
)
