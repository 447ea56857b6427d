import type { FieldValues } from '../fields/channel-field-schema'

export interface AuthStepProps {
  instanceId: string
  /** Called once the channel is signed in. */
  onComplete: () => void
  onSkip: () => void
}

export interface ConfigStepProps {
  instanceId: string
  isSignedIn: boolean
  values: FieldValues
  onChange: (key: string, value: unknown) => void
}
