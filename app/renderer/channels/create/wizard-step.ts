import type { FieldValues } from '../fields/channel-field-schema'

export interface AuthStepProps {
  instanceId: string
  /** Signed in. */
  onComplete: () => void
  onSkip: () => void
}

export interface ConfigStepProps {
  instanceId: string
  isSignedIn: boolean
  values: FieldValues
  onChange: (key: string, value: unknown) => void
}
