/** How a tree offers the items of a business, unless the business says otherwise. */
export class BaseSelectCtrl {
  isVisible(..._args: any[]): boolean {
    return true;
  }

  isMultiple(..._args: any[]): boolean {
    return false;
  }

  canSelect(..._args: any[]): boolean {
    return true;
  }

  isDisabled(..._args: any[]): boolean {
    return false;
  }
}
