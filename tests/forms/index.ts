import { agentForms } from './agents'
import { channelForms } from './channels'
import { commerceForms } from './commerce'
import { customerForms } from './customers'
import type { FormEntry } from './form'
import { knowledgeForms } from './knowledge'
import { resourceForms } from './resources'
import { workspaceForms } from './workspace'

/**
 * All forms of the dashboard, by name. Several test files run the same tests on each of them: no input is lost,
 * overwritten or saved twice, whatever the connection, the user or a colleague does.
 */
export const FORMS: Record<string, FormEntry> = {
  ...agentForms,
  ...channelForms,
  ...customerForms,
  ...commerceForms,
  ...resourceForms,
  ...knowledgeForms,
  ...workspaceForms,
}

export function formNamed(name: string): FormEntry {
  const form = FORMS[name]
  if (!form) throw new Error(`No form is called "${name}"`)
  return form
}
