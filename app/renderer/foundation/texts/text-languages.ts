import { dictionary, type Language } from './translator'

/**
 * Sets `lang` on all texts whose language differs from that of the page, so that screen readers pronounce them
 * correctly. Examples are customer messages and product names. It watches the whole page, so components don't have to
 * set `lang`.
 */
export function markTextLanguages() {
  const marked = new WeakSet<Element>()

  function mark(element: Element) {
    if ((element.hasAttribute('lang') && !marked.has(element)) || element.closest(IGNORED)) return
    const language = languageOf(textOf(element))
    const around = element.parentElement?.closest('[lang]')?.getAttribute('lang')
    if (language && language !== around) {
      element.setAttribute('lang', language)
      marked.add(element)
    } else if (marked.delete(element)) element.removeAttribute('lang')
  }

  function markAll(part: Element) {
    const elements = new Set<Element>([part, ...part.querySelectorAll('[aria-label], [alt]')])
    const texts = document.createTreeWalker(part, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) if (texts.currentNode.parentElement) elements.add(texts.currentNode.parentElement)
    for (const element of elements) mark(element)
  }

  // An observer runs before the browser paints the change, which avoids a second layout.
  new MutationObserver((changes) => {
    const touched = new Set<Element>()
    for (const { target, addedNodes } of changes) {
      const element = target instanceof Element ? target : target.parentElement
      if (element?.isConnected) touched.add(element)
      for (const node of addedNodes) if (node instanceof Element && node.isConnected) markAll(node)
    }
    for (const element of touched) mark(element)
  }).observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-label', 'alt'],
  })
  dictionary.subscribe(() => markAll(document.body))
}

/** An editor would treat the attribute as an edit by the user. */
const IGNORED = '[contenteditable], svg'

/** Screen readers read the label of these elements instead of their content. */
const READ_BY_LABEL = 'a, button, img, input, textarea'

/** The text of the element itself, without that of its child elements. */
function textOf(element: Element): string {
  // The label of any other element says nothing about the language of its content.
  const label = element.matches(READ_BY_LABEL) && (element.getAttribute('aria-label') ?? element.getAttribute('alt'))
  if (label) return label
  let text = ''
  for (let node = element.firstChild; node; node = node.nextSibling)
    if (node.nodeType === Node.TEXT_NODE) text += `${node.nodeValue} `
  return text.trim()
}

/** Matches a Vietnamese word without its accents. */
const SYLLABLE = /^(?:ngh?|gh?|gi|kh?|nh?|ph|qu|th?|tr|ch?|[bdhlmrsvx])?[aeiouy]{1,3}(?:ch|ng|nh|[cmnpt])?$/i

/**
 * Guesses the language of a text from its words, or returns undefined. A Vietnamese word is a single syllable, usually
 * with accents, and most English words can't be such a syllable. One or two names don't change the language of a
 * sentence.
 */
export function languageOf(text: string): Language | undefined {
  let vietnamese = 0
  /** The number of Vietnamese words in lower case. Capitalized ones may be names in an English sentence. */
  let lowercase = 0
  let english = 0
  for (const [word] of text.slice(0, 500).matchAll(/\p{L}+/gu)) {
    const bare = word.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/gi, 'd')
    if (SYLLABLE.test(bare)) {
      if (bare === word.normalize('NFD')) continue
      vietnamese += 1
      if (word === word.toLowerCase()) lowercase += 1
    }
    // Shorter groups of letters may be part of an id.
    else if (bare.length > 2) english += 1
  }
  if (vietnamese > 2 * english || lowercase > english) return 'vi'
  if (english > 1 && english > 2 * vietnamese) return 'en'
}
