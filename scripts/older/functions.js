// What web views before Chromium 110 lack of the language and of the page. The build calls all of this SCRIPT.
import 'core-js/stable';

add(Blob.prototype, {
  text() {
    return new Response(this).text();
  },
  arrayBuffer() {
    return new Response(this).arrayBuffer();
  },
});
add(AbortSignal, {
  timeout(time) {
    const controller = new AbortController();
    setTimeout(() => controller.abort(), time);
    return controller.signal;
  },
});
add(self, {
  WeakRef: class {
    constructor(target) {
      this.deref = () => target;
    }
  },
});
if (self.document) renewPage();

function renewPage() {
  add(Element.prototype, {
    getAnimations: () => [],
    replaceChildren(...nodes) {
      this.textContent = '';
      this.append(...nodes);
    },
  });
  if (!('borderBoxSize' in ResizeObserverEntry.prototype))
    Object.defineProperty(ResizeObserverEntry.prototype, 'borderBoxSize', {
      get() {
        const { offsetHeight: blockSize, offsetWidth: inlineSize } = this.target;
        return [{ blockSize, inlineSize }];
      },
    });

  // Before Chromium 84 an animation must name its beginning and its end. One that doesn't is left out.
  const { animate } = Element.prototype;
  Element.prototype.animate = function (...how) {
    try {
      return animate.apply(this, how);
    } catch {
      return animate.call(this, null, 0);
    }
  };

  // The workers of maps and documents lack the same.
  const { Worker } = self;
  const addressOf = (code) => URL.createObjectURL(new Blob([code], { type: 'text/javascript' }));
  const own = addressOf(SCRIPT);
  self.Worker = class extends Worker {
    constructor(address, options = {}) {
      const files = [own, new URL(address, location.href)].map((file) => JSON.stringify(String(file)));
      const imports = files.map((file) => `import ${file};`).join('');
      super(addressOf(options.type === 'module' ? imports : `importScripts(${files})`), options);
    }
  };
}

function add(target, functions) {
  for (const [name, value] of Object.entries(functions))
    if (!(name in target)) Object.defineProperty(target, name, { value, writable: true, configurable: true });
}
