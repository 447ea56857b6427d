import { chatPath, inboxPath, ROUTES } from '../../app/renderer/foundation/routes'
import { CARE_KEY } from '../../backend/samples/conversations'
import { ENTER } from './browser'
import type { Visitor } from './visitor'

/** Tests for features in which the browsers differ. They fail if an expected element doesn't appear. */
export const TESTS: Record<string, (visitor: Visitor) => Promise<void>> = {
  'a menu that is opened while the server is down appears after the reconnect': async (visitor) => {
    await visitor.open(ROUTES.HOOKS)
    await visitor.settle()
    await visitor.backend.stop()
    await visitor.click('header [aria-haspopup=menu]')
    await visitor.backend.listen()
    await visitor.find('[role=menu]')
  },

  'an empty message field shows its placeholder': async (visitor) => {
    await visitor.open(chatPath(CARE_KEY))
    await visitor.find('.composer-text .is-editor-empty')
    const hint = `getComputedStyle(document.querySelector('.composer-text .is-editor-empty'), '::before')`
    // WebKit cuts off text that is higher than its box.
    const height = await visitor.evaluate<number>(`parseFloat(${hint}.height)`)
    if (!(height >= 16)) throw new Error(`Its hint has ${height} px`)
  },

  'the reply field grows with its text': async (visitor) => {
    await visitor.open(inboxPath('talk-sour-coffee'))
    await visitor.click('textarea')
    const height = () => visitor.evaluate<number>(`document.querySelector('textarea').offsetHeight`)
    const before = await height()
    await visitor.type(['One', 'Two', 'Three'].join(ENTER))
    await visitor.settle()
    const after = await height()
    if (after < before + 30) throw new Error(`It was ${before} px high, and is ${after} px with three lines`)
  },

  'pasted text is cleaned up, and can be undone': async (visitor) => {
    await visitor.open(inboxPath('talk-sour-coffee'))
    await visitor.click('textarea')
    await visitor.type(' Lan ')
    await visitor.typeWithControl('ac')
    await visitor.click('input[type=search]')
    await visitor.type('An')
    const expectText = async (wanted: RegExp) => {
      const text = await visitor.evaluate<string>(`document.querySelector('input[type=search]').value`)
      if (!wanted.test(text)) throw new Error(`The search is "${text}"`)
    }
    await visitor.typeWithControl('v')
    await visitor.type('h')
    await expectText(/^An Lanh$/)
    // Some browsers undo the text that was typed before the paste in the same step.
    await visitor.evaluate(`[document.execCommand('undo'), document.execCommand('undo')]`)
    await expectText(/^(An)?$/)
  },

  'the first click on "Save" also saves a tag that was just typed': async (visitor) => {
    await visitor.open(ROUTES.SKILLS)
    await visitor.click('[role=tab]:not([aria-selected=true])')
    await visitor.click('button:has(.lucide-pencil)')
    await visitor.click('[role=dialog] input[autocapitalize=off]')
    await visitor.type('milk')
    await visitor.click('[role=dialog] [type=submit]')
    await visitor.settle()
    const saved = visitor.backend.faults.requests('PUT /v1/skills/:id').map(({ params }) => params.tags)
    if (!JSON.stringify(saved).includes('"milk"')) throw new Error(`Saved were ${JSON.stringify(saved)}`)
  },

  'a voice recording becomes a file': async (visitor) => {
    await visitor.open(chatPath(CARE_KEY))
    await visitor.click('button:has(.lucide-mic)')
    await visitor.find('[role=timer]')
    await visitor.settle()
    await visitor.click('button:has(.lucide-square)')
    await visitor.find('[aria-label*=voice-]')
  },
}
