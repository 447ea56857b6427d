import { dictionary, type Language } from './translator'

/**
 * Tells screen readers which texts aren't in the language of the page: what customers write, the names of products, a
 * toast that repeats them. Whoever shows such a text needn't think of it.
 */
export function markTextLanguages() {
  const marked = new WeakSet<Element>()

  function mark(element: Element) {
    if ((element.hasAttribute('lang') && !marked.has(element)) || element.closest(UNTOUCHED)) return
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

  // Before the browser draws what has changed, so that nothing is laid out twice.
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

/** An editor would take a mark for something typed. */
const UNTOUCHED = '[contenteditable], svg'

/** Their name is read in the place of what they hold. */
const NAMED_WHOLE = 'a, button, img, input, textarea'

/** What is read for the element itself, not for those within it. */
function textOf(element: Element): string {
  // The name of a larger part says nothing of what stands in it.
  const label = element.matches(NAMED_WHOLE) && (element.getAttribute('aria-label') ?? element.getAttribute('alt'))
  if (label) return label
  let text = ''
  for (let node = element.firstChild; node; node = node.nextSibling)
    if (node.nodeType === Node.TEXT_NODE) text += `${node.nodeValue} `
  return text.trim()
}

/** Of a Vietnamese word, without its marks. */
const SYLLABLE = /^(?:ngh?|gh?|gi|kh?|nh?|ph|qu|th?|tr|ch?|[bdhlmrsvx])?[aeiouy]{1,3}(?:ch|ng|nh|[cmnpt])?$/i

/**
 * The language of a text, as far as its words tell: a Vietnamese word is one syllable with its marks, and most English
 * ones can't be one without. A name or two within a sentence don't change its language.
 */
export function languageOf(text: string): Language | undefined {
  let vietnamese = 0
  /** Those in small letters are no names, which an English sentence may hold as well. */
  let small = 0
  let english = 0
  for (const [word] of text.slice(0, 500).matchAll(/\p{L}+/gu)) {
    const bare = word.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/gi, 'd')
    if (SYLLABLE.test(bare)) {
      if (bare === word.normalize('NFD')) continue
      vietnamese += 1
      if (word === word.toLowerCase()) small += 1
    }
    // The letters of an id are no words.
    else if (bare.length > 2) english += 1
  }
  if (vietnamese > 2 * english || small > english) return 'vi'
  if (english > 1 && english > 2 * vietnamese) return 'en'
}
