/** The icon of a marker that has no element of its own: a box with its name. */
export function nameBox(name: string, className = 'progress-box'): HTMLElement {
  const box = document.createElement('div');
  box.className = className;
  const label = box.appendChild(document.createElement('div'));
  label.className = 'name';
  label.textContent = name;
  return box;
}
