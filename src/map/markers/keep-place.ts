const places = new WeakMap<Node, Node>();
const inPage = <T extends Node | null>(node: T): T => (places.get(node!) ?? node) as T;

/**
 * A map takes the element out of its parent. The page doesn't know: it places the element's neighbours beside it, and
 * moves it when its list has another order. So a comment stands in for the element there, until the returned function
 * is called.
 */
export function keepPlace(element: HTMLElement): () => void {
  const parent = element.parentNode!;
  const place = document.createComment('on a map');
  element.before(place);
  places.set(element, place);
  element.remove = () => place.remove();

  const { insertBefore, appendChild } = Node.prototype;
  parent.insertBefore = (node, next) => {
    insertBefore.call(parent, inPage(node), inPage(next));
    return node;
  };
  parent.appendChild = (node) => {
    appendChild.call(parent, inPage(node));
    return node;
  };
  return () => {
    places.delete(element);
    place.remove();
    Reflect.deleteProperty(element, 'remove');
    if (element.parentNode === parent) element.remove();
  };
}
