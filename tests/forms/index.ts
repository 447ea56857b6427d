import { agentForms } from './agents'
import { channelForms } from './channels'
import { commerceForms } from './commerce'
import { customerForms } from './customers'
import type { Form } from './form'
import { knowledgeForms } from './knowledge'
import { resourceForms } from './resources'
import { workspaceForms } from './workspace'

/** Every form of the dashboard. The stories of several specs play over them. */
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
