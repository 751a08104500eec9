/** Finds, makes and moves the elements of an article's text. What else they need is in `DomUtils`. */
import { type AnyNode, type ChildNode, Element, isTag, isText, type ParentNode } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'

const { appendChild, findAll, removeElement } = DomUtils

export const hasClass = (node: AnyNode | null, name: string): node is Element =>
  node !== null && isTag(node) && (node.attribs.class ?? '').split(/\s+/).includes(name)

export const elementsOfClass = (parent: ParentNode, name: string): Element[] =>
  findAll(element => hasClass(element, name), parent.children)

export const elementsNamed = (parent: ParentNode, name: string): Element[] =>
  findAll(element => element.name === name, parent.children)

export const isBlank = (node: AnyNode): boolean => isText(node) && node.data.trim() === ''

/** What readers see of it: words, pictures, forms. */
export const isEmpty = (node: AnyNode): boolean =>
  isText(node)
    ? isBlank(node)
    : !isTag(node) || (node.attribs.id === undefined && HOLLOW.has(node.name) && node.children.every(isEmpty))

const HOLLOW = new Set('a b center div em font i p picture small source span strong u'.split(' '))

export function newElement(
  name: string,
  attributes: Record<string, string>,
  ...content: ChildNode[]
): Element {
  const element = new Element(name, attributes)
  for (const node of content) appendChild(element, node)
  return element
}

/** Of markup that the app itself has written. */
export const newNodes = (markup: string): ChildNode[] => [...StringUtils.parseFromString(markup).children]

export function append(parent: ParentNode, nodes: readonly ChildNode[]): void {
  for (const node of [...nodes]) appendChild(parent, node)
}

export function insertBefore(place: ChildNode, ...nodes: ChildNode[]): void {
  for (const node of nodes) DomUtils.prepend(place, node)
}

export function insertAfter(place: ChildNode, ...nodes: ChildNode[]): void {
  for (const node of [...nodes].reverse()) DomUtils.append(place, node)
}

export function replace(place: ChildNode, ...nodes: ChildNode[]): void {
  insertBefore(place, ...nodes)
  removeElement(place)
}

/** The next one that readers can see. */
export function neighbour(node: ChildNode, direction: 'next' | 'prev'): ChildNode | null {
  let found = node[direction]
  while (found && isBlank(found)) found = found[direction]
  return found
}

/** The elements around it, from within. */
export function ancestors(node: ChildNode): Element[] {
  const around: Element[] = []
  for (let parent = node.parent; parent && isTag(parent); parent = parent.parent) around.push(parent)
  return around
}

/** Brings a node out of an element around it, which ends before it and goes on behind it: what is left for there comes back. */
export function bringOutOf(outer: Element, node: ChildNode): Element | undefined {
  let rest: Element | undefined
  while (outer.parent && node.parent !== outer.parent) {
    const parent = node.parent as Element
    const { id, ...attributes } = parent.attribs
    rest = new Element(parent.name, attributes)
    while (node.next) appendChild(rest, node.next)
    insertAfter(parent, node, rest)
    for (const half of [parent, rest]) if (isEmpty(half)) removeElement(half)
  }
  return rest?.parent ? rest : undefined
}

/** Takes them out of the text. */
export function take<Node extends ChildNode>(nodes: readonly Node[]): Node[] {
  const taken = [...nodes]
  for (const node of taken) removeElement(node)
  return taken
}
