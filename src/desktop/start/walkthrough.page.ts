/*
 * Shows the introductory slides in a strip that scrolls sideways and records in '_init_' that they
 * were seen. Each scroll event works out `current`, from which the skip button and the pager dots
 * follow. The buttons close the page, and the app root, which waits for that, then opens the
 * desktop.
 */
import { Component, ElementRef, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { remember } from '@app/core/values/remember';

/** The slides of the first start. Closing the page goes on to the app. */
@Component({
  selector: 'walkthrough-page',
  imports: [IonContent, IonButton],
  template: `
    <ion-content class="plain" [scrollY]="false">
      @if (!lastSlide) {
        <ion-button class="skip" fill="clear" (click)="goToLogin()">跳过</ion-button>
      }
      <div #slider class="slides" (scroll)="onSlideChanged()">
        @for (slide of slides; track slide.image) {
          <section>
            <img [src]="slide.image" alt="" />
            <h2>{{ slide.caption }}</h2>
            @if ($last) {
              <ion-button size="large" (click)="goToLogin()">开始使用</ion-button>
            }
          </section>
        }
      </div>
      <div class="pager">
        @for (slide of slides; track slide.image) {
          <i [class.current]="$index === current"></i>
        }
      </div>
    </ion-content>
  `,
  styleUrl: './walkthrough.page.css',
})
export default class WalkthroughPage {
  readonly slides = [
    { caption: '项目离线包 节省流量', image: './assets/images/guide-page1.png' },
    { caption: '指标合并测量 提升效率', image: './assets/images/guide-page2.png' },
    { caption: '专属角色标注 一目了然', image: './assets/images/guide-page3.png' },
  ];
  current = 0;

  @ViewChild('slider') private readonly slider!: ElementRef<HTMLElement>;
  private readonly nav = inject(Navigator);

  get lastSlide(): boolean {
    return this.current === this.slides.length - 1;
  }

  onSlideChanged(): void {
    const { scrollLeft, clientWidth } = this.slider.nativeElement;
    // Rounds to the nearest slide: at a width of 400, a scroll position of 190 gives 0 and one of
    // 230 gives 1.
    this.current = Math.round(scrollLeft / clientWidth);
    // Arriving at the last slide is enough, so the slides count as seen even if the app ends
    // before the button is tapped.
    if (this.lastSlide) remember('_init_', 'true');
  }

  goToLogin(): void {
    // Needed here too, since the skip button closes the page before the last slide was reached.
    remember('_init_', 'true');
    this.nav.close();
  }

  skipIntro(): void {
    this.slider.nativeElement.scrollTo({ left: this.slider.nativeElement.scrollWidth });
  }
}
