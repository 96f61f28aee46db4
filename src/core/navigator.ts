import {
  ApplicationRef,
  Component,
  ElementRef,
  EnvironmentInjector,
  Injectable,
  Injector,
  Input,
  NgZone,
  Type,
  ViewChild,
  inject,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
  type ViewRef,
} from '@angular/core';
import { AngularDelegate } from '@ionic/angular/common';
import { IonNav } from '@ionic/angular/ion-nav';
import { ModalController } from '@ionic/angular/modal-controller';
import type { BackButtonEvent } from '@ionic/core';
import { AsyncSubject, EMPTY, type Observable } from 'rxjs';
import { leaveApp } from '../platform/phone-shell';
import { modalSlideRightIn, modalSlideRightOut } from './ionic/modal-slide-right';
import { REQUIRED, isOnTop, openOverlay } from './ionic/overlays';
import { isFailedImport } from './failed-import';
import { toast } from './toast';
import { Velmor } from './velmor';

/** A page is named by its import, so that it loads when it is first opened; a page that opens its own kind names its class. */
export type PageSource<Page> = Type<Page> | (() => Promise<{ default: Type<Page> }>);

export interface ModalOptions {
  /** Comes in from the right edge and leaves there, for panels and trees. */
  slide?: boolean;
  cssClass?: string;
  /** A tap beside the modal closes it. */
  backdropDismiss?: boolean;
  /** Nothing goes on without it: it lies above everything, and the phone's back button does not close it. */
  isRequired?: boolean;
}

interface OpenPage {
  component: Type<unknown>;
  navigator: Navigator;
  answer: AsyncSubject<any>;
  element?: HTMLElement;
  isClosed: boolean;
}

/**
 * Opens and closes pages. Each page injects its own, so a late or doubled `close()` closes that page and no other.
 * A page opens at once; subscribe only for its answer, which comes when it closes with a result. Without a result
 * the stream just completes.
 */
export class Navigator {
  /** The stacks inside this page, such as those of its tabs. */
  readonly inner = new Set<PageStack>();

  constructor(
    private readonly stack: PageStack,
    private readonly closePage: (result?: unknown) => void,
  ) {}

  /** The stack that covers the tabs; in a modal the modal's own. */
  get root(): PageStack {
    return this.stack.root;
  }

  push<Page, Answer = any>(page: PageSource<Page>, params?: Partial<Page>): Observable<Answer> {
    return this.stack.push(page, params);
  }

  popTo(target: number | PageSource<unknown>): void {
    this.stack.popTo(target);
  }

  modal<Page, Answer = any>(
    page: PageSource<Page>,
    params?: Partial<Page>,
    options?: ModalOptions,
  ): Observable<Answer> {
    return this.stack.present(page, params, options);
  }

  /** Ends a long way: whatever is open goes, modals too, and the desktop comes anew with the tab at that position. */
  openDesktop(index = 0): void {
    Velmor.events.emit('nav:root', { index });
  }

  close(result?: unknown): void {
    this.closePage(result);
  }
}

/** Above the priority of Ionic's own modals, which would close with all their pages. */
const BACK_PRIORITY = 101;

const ENTER = ['ionViewWillEnter', 'ionViewDidEnter'];
const LEAVE = ['ionViewWillLeave', 'ionViewDidLeave'];

/**
 * A navigation stack: one at the app's root, one in each tab, one in each modal. No swipe closes a page: too many of them
 * hold drawings, signatures and wide tables.
 */
@Component({
  selector: 'page-stack',
  imports: [IonNav],
  template: `
    <ion-nav [swipeGesture]="false"></ion-nav>
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
    }
    :host(.hidden) {
      display: none;
    }
  `,
  host: { '[class.hidden]': '!active', '(document:ionBackButton)': 'onBackButton($any($event))' },
})
export class PageStack implements AfterViewInit, OnChanges, OnDestroy {
  @Input() page?: PageSource<any>;
  @Input() params?: object;
  /** False for the stack of a tab that is not selected: its pages are told that they left. */
  @Input() active = true;
  /** Set in a modal: closing the first page closes the modal. */
  @Input() closeModal?: (result?: unknown) => void;
  @Input() isRequired = false;

  @ViewChild(IonNav) private readonly nav!: IonNav;

  private readonly app = inject(ApplicationRef);
  private readonly environment = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);
  private readonly modals = inject(PageModals);
  private readonly zone = inject(NgZone);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly parent = inject(Navigator, { optional: true });

  private pages: OpenPage[] = [];
  private readonly arriving = new Set<Type<unknown>>();
  /** Counts the calls of `setRoot`: the last one wins, and takes with it what was on its way before. */
  private roots = 0;
  private work: Promise<unknown> = Promise.resolve();
  private isParentShown = true;
  private isShown = true;

  constructor() {
    this.parent?.inner.add(this);
  }

  ngAfterViewInit(): void {
    if (this.page) this.setRoot(this.page, this.params);
  }

  ngOnChanges(): void {
    this.follow();
  }

  ngOnDestroy(): void {
    this.parent?.inner.delete(this);
  }

  get root(): PageStack {
    return this.parent?.root ?? this;
  }

  push<Page, Answer = any>(source: PageSource<Page>, params?: Partial<Page>): Observable<Answer> {
    const { roots } = this;
    return openPage(source, async (component, answer) => {
      if (!this.host.isConnected || roots !== this.roots || this.arriving.has(component)) return answer.complete();
      this.arriving.add(component);
      const delegate = this.delegate(component, answer);
      await this.inTurn(() => this.nav.push(component, { ...params }, { delegate })).finally(() =>
        this.arriving.delete(component),
      );
    });
  }

  setRoot<Page, Answer = any>(source: PageSource<Page>, params?: Partial<Page>): Observable<Answer> {
    const root = ++this.roots;
    return openPage(source, async (component, answer) => {
      if (root !== this.roots) return answer.complete();
      const delegate = this.delegate(component, answer);
      await this.inTurn(() => this.nav.setRoot(component, { ...params }, { delegate }));
    });
  }

  /** Closes every page above the one at the position, or above the topmost page of that kind. */
  popTo(target: number | PageSource<unknown>): void {
    void this.inTurn(async () => {
      const kind = typeof target === 'number' ? undefined : await load(target);
      const position = kind ? this.pages.findLastIndex(({ component }) => component === kind) : (target as number);
      if (position >= 0 && position < this.pages.length - 1) await this.nav.popTo(position);
    });
  }

  present<Page, Answer = any>(
    source: PageSource<Page>,
    params?: Partial<Page>,
    options?: ModalOptions,
  ): Observable<Answer> {
    return this.host.isConnected ? this.modals.open(source, params, options) : EMPTY;
  }

  onBackButton({ detail }: BackButtonEvent): void {
    if (!this.parent && isOnTop(this.host))
      detail.register(BACK_PRIORITY, () => this.zone.run(() => void (this.back() || leaveApp())));
  }

  /** What the phone's back button does here: the innermost page that is shown closes. False when nothing is left to close. */
  back(): boolean {
    const top = this.pages.at(-1);
    if (!top) return false;
    for (const stack of top.navigator.inner) if (stack.isShown && stack.back()) return true;
    if (this.pages.length < 2 && (!this.closeModal || this.isRequired)) return false;
    top.navigator.close();
    return true;
  }

  private close(page: OpenPage, result: unknown): void {
    if (page.isClosed) return;
    page.isClosed = true;
    this.arriving.delete(page.component);
    finish(page.answer, result);
    void this.inTurn(async () => {
      const position = this.pages.indexOf(page);
      if (position > 0) await this.nav.removeIndex(position, 1);
      else if (position === 0) this.closeModal?.(result);
    });
  }

  /** Puts the page's own `Navigator` into its injector, and notices when the page comes and goes. */
  private delegate(component: Type<unknown>, answer: AsyncSubject<any>) {
    const page: OpenPage = {
      component,
      answer,
      isClosed: false,
      navigator: new Navigator(this, (result) => this.close(page, result)),
    };
    const injector = Injector.create({
      providers: [{ provide: Navigator, useValue: page.navigator }],
      parent: this.injector,
    });
    let view: ViewRef | undefined;
    const app = { attachView: (attached: ViewRef) => this.app.attachView((view = attached)) };
    const delegates = Injector.create({
      providers: [
        { provide: AngularDelegate, deps: [] },
        { provide: ApplicationRef, useValue: app },
      ],
      parent: this.injector,
    });
    const delegate = delegates.get(AngularDelegate).create(this.environment, injector);
    return {
      attachViewToDom: async (container: any, component: any, params?: any, cssClasses?: string[]) => {
        this.pages.push(page);
        const attached: Promise<HTMLElement> = delegate.attachViewToDom(container, component, params, cssClasses);
        const element = await attached.catch((error) => {
          this.forget(page, view);
          throw error;
        });
        page.element = element;
        for (const name of [...ENTER, ...LEAVE])
          element.addEventListener(name, () =>
            page.navigator.inner.forEach((stack) => stack.parentShows(ENTER.includes(name))),
          );
        return element;
      },
      removeViewFromDom: (container: any, element: any) => {
        page.isClosed = true;
        this.pages = this.pages.filter((other) => other !== page);
        page.answer.complete();
        return delegate.removeViewFromDom(container, element);
      },
    };
  }

  /** Half a page would fail at each change, and no page above it would be drawn any more. */
  private forget(page: OpenPage, view?: ViewRef): void {
    page.isClosed = true;
    this.pages = this.pages.filter((other) => other !== page);
    if (!this.pages.length && !this.isRequired) this.closeModal?.();
    view?.destroy();
  }

  private parentShows(isShown: boolean): void {
    this.isParentShown = isShown;
    this.follow();
  }

  /** The shown page of a tab or of an inner stack enters and leaves together with what surrounds it. */
  private follow(): void {
    const isShown = this.active && this.isParentShown;
    if (isShown === this.isShown) return;
    this.isShown = isShown;
    for (const name of isShown ? ENTER : LEAVE) this.pages.at(-1)?.element?.dispatchEvent(new CustomEvent(name));
  }

  /** One change of the stack after the other, so that positions hold. */
  private inTurn<T>(change: () => Promise<T>): Promise<T | undefined> {
    const turn = this.work.then(change).catch((error) => {
      // The stack went away together with its modal or tab.
      if (this.host.isConnected) throw error;
      return undefined;
    });
    this.work = turn.catch(() => undefined);
    return turn;
  }
}

/** Opens pages in modals for services, which have no page and so no `Navigator` of their own. */
@Injectable({ providedIn: 'root' })
export class PageModals {
  private readonly modals = inject(ModalController);

  /** A page in a modal, with a stack of its own. */
  open<Page, Answer = any>(
    source: PageSource<Page>,
    params?: Partial<Page>,
    { slide, isRequired = false, cssClass, backdropDismiss = false }: ModalOptions = {},
  ): Observable<Answer> {
    return openPage(source, async (page, answer) => {
      const create = async () => {
        const closeModal = (result?: unknown) => void modal.dismiss(result);
        const modal = await this.modals.create({
          component: PageStack,
          componentProps: { page, params, isRequired, closeModal },
          cssClass: isRequired ? REQUIRED : cssClass,
          backdropDismiss,
          ...(slide && { enterAnimation: modalSlideRightIn, leaveAnimation: modalSlideRightOut }),
        });
        return modal;
      };
      finish(answer, (await openOverlay(page, create, isRequired))?.data);
    });
  }
}

let preparations: Promise<unknown> = Promise.resolve();

/** No page opens before this work is done. */
export function beforePages(work: Promise<unknown>): void {
  preparations = Promise.all([preparations, work]);
}

function openPage<Page, Answer>(
  source: PageSource<Page>,
  place: (component: Type<Page>, answer: AsyncSubject<Answer>) => Promise<void>,
): Observable<Answer> {
  const answer = new AsyncSubject<Answer>();
  Promise.all([load(source), preparations])
    .then(([component]) => place(component, answer))
    .catch((error) => {
      if (isFailedImport(error)) Velmor.error()(error);
      else {
        console.error(error);
        toast('页面打开失败，请重试');
      }
      answer.complete();
    });
  return answer;
}

function finish(answer: AsyncSubject<any>, result: unknown): void {
  if (result !== undefined) answer.next(result);
  answer.complete();
}

async function load<Page>(source: PageSource<Page>): Promise<Type<Page>> {
  // Only a class has a prototype; a loader is an arrow function.
  return source.prototype
    ? (source as Type<Page>)
    : (await (source as () => Promise<{ default: Type<Page> }>)()).default;
}
