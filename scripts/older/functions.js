// What web views before Chromium 110 lack of the language and of the page.
import 'core-js/stable';

add(Blob.prototype, {
  text() {
    return new Response(this).text();
  },
  arrayBuffer() {
    return new Response(this).arrayBuffer();
  },
});
add(Element.prototype, {
  getAnimations: () => [],
  replaceChildren(...nodes) {
    this.textContent = '';
    this.append(...nodes);
  },
});
add(AbortSignal, {
  timeout(time) {
    const controller = new AbortController();
    setTimeout(() => controller.abort(), time);
    return controller.signal;
  },
});
add(window, {
  WeakRef: class {
    constructor(target) {
      this.deref = () => target;
    }
  },
});

function add(target, functions) {
  for (const [name, value] of Object.entries(functions))
    if (!(name in target)) Object.defineProperty(target, name, { value, writable: true, configurable: true });
}
