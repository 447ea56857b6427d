import { agentForms } from './agents'
import { channelForms } from './channels'
import { commerceForms } from './commerce'
import { customerForms } from './customers'
import type { Form } from './form'
import { knowledgeForms } from './knowledge'
import { resourceForms } from './resources'
import { workspaceForms } from './workspace'

/**
 * Every form of the dashboard. `writing`, `drafts`, `colleagues`, `lost-answers`, `typed-numbers` and `first-focus` play
 * their stories over them: whatever the line, the hand or a colleague does, nothing typed is lost, undone or doubled.
 */
export const FORMS: Record<string, Form> = {
  ...agentForms,
  ...channelForms,
  ...customerForms,
  ...commerceForms,
  ...resourceForms,
  ...knowledgeForms,
  ...workspaceForms,
}

export function formNamed(name: string): Form {
  const form = FORMS[name]
  if (!form) throw new Error(`No form is called "${name}"`)
  return form
}
