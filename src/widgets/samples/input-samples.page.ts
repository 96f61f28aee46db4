/*
 * Puts keyboards, pickers and small display parts on one page with fixed data, so nothing is
 * loaded from the API. Several parts write their events to `answer`, which is printed as JSON at
 * the foot. The number keypad works differently: a tap on the quantity hands it the `line` object,
 * and the template shows the number from that same object. The remark and room pickers answer
 * through a stream, and their results replace `text` and `room`.
 */
import { JsonPipe } from '@angular/common';
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { AppCardComponent } from '../display/app-card.component';
import { CollapsibleTextComponent } from '../display/collapsible-text.component';
import { PieCharComponent } from '../display/pie-char.component';
import { PlacePrintComponent } from '../display/place-print.component';
import { SubTitleComponent } from '../display/sub-title.component';
import { KeyboardComponent } from '../keyboard/keyboard.component';
import { NumberKeypadComponent } from '../keyboard/number-keypad.component';
import { ScrollEndDirective } from '../loading/scroll-end.directive';
import { PageHeader } from '../page-header.component';
import { openPicker } from '../picker/open-picker';
import { TabComponent } from '../tabs/tab.component';
import { TabsetComponent } from '../tabs/tabset.component';

/** Keyboards, short questions and the small parts that pages are made of. */
@Component({
  selector: 'input-samples',
  imports: [
    JsonPipe,
    IonButton,
    IonContent,
    AppCardComponent,
    CollapsibleTextComponent,
    KeyboardComponent,
    NumberKeypadComponent,
    PageHeader,
    PieCharComponent,
    PlacePrintComponent,
    ScrollEndDirective,
    SubTitleComponent,
    TabComponent,
    TabsetComponent,
  ],
  template: `
    <page-header title="输入与显示"></page-header>
    <ion-content>
      <qv-sub-title title="基本信息">
        <ion-button size="small" fill="clear" (click)="explain()">说明</ion-button>
      </qv-sub-title>
      <div class="list">
        <button class="field" (click)="type()">
          <span>实收数量</span>
          <span class="input" [class.editing]="pad.edits(line)">{{ line.number }}</span>
        </button>
        <button class="row arrow" (click)="describe()"><span class="text">详情内容</span></button>
        <div class="field">
          <collapsible-text [msg]="text"></collapsible-text>
        </div>
        <button class="field arrow" (click)="chooseRoom()">
          <span>房间</span>
          <span>{{ room }}</span>
        </button>
      </div>
      <place-print header="1#楼" [list]="places" (selected)="answer = $event"></place-print>
      <tabset (onSelect)="answer = $event">
        <tab title="主控项目"><p class="ion-padding-horizontal">钢筋安装</p></tab>
        <tab title="一般项目" [active]="true"><p class="ion-padding-horizontal">模板平整度</p></tab>
      </tabset>
      <div class="badges">
        @for (percent of [0, 0.25, 0.75, 1]; track percent) {
          <pie-char [percent]="percent" [text]="$index + 1"></pie-char>
        }
        <app-card></app-card>
      </div>
      <keyboard nextText="下一检查项" okText="完成" clearText="取消" (key)="answer = $event"></keyboard>
      <div class="list scrolling" (scrollEnd)="answer = '已到底部'">
        @for (place of places; track place.name) {
          <div class="row">{{ place.name }}</div>
        }
      </div>
      <pre class="ion-padding-horizontal">{{ answer | json }}</pre>
    </ion-content>
    <number-keypad #pad></number-keypad>
  `,
  styles: `
    .scrolling {
      height: 100px;
      overflow-y: auto;
    }
    .badges {
      display: flex;
      align-items: center;
      gap: 12px;
      padding: 12px var(--gap);
    }
  `,
})
export default class InputSamplesPage {
  /**
   * An object and not a bare string, so that the keypad and the template share one reference.
   * Replacing it while the keypad is in use would part the two.
   */
  line = { number: '12' };
  /**
   * Shown in the collapsible text and also handed to the remark page as its starting text.
   */
  text = '三层梁板钢筋已绑扎完成，保护层垫块间距偏大，请施工单位在浇筑混凝土之前整改并拍照回复。';
  room = '101';
  /**
   * Feeds both the place print and the scrolling list. The list tracks by name, so names must
   * differ; the last entry shows a place without a status.
   */
  places = [{ name: '东单元', status: 2 }, { name: '西单元', status: 4 }, { name: '地下室' }];
  answer: unknown = null;

  /**
   * Finds the same instance that the template calls `#pad`. It is set once the view exists, which
   * is the case before a tap can reach `type`.
   */
  @ViewChild(NumberKeypadComponent) private readonly keypad!: NumberKeypadComponent;
  private readonly nav = inject(Navigator);

  type(): void {
    // Writes to the instance directly, so no `ngOnChanges` runs for these values. The compiler
    // doesn't compare the names with the component's fields; if one is renamed there, it must be
    // changed here by hand.
    Object.assign(this.keypad, { model: this.line, max: 500, showKey: true });
  }

  describe(): void {
    // `remak` is the key that the picker takes, so its spelling has to stay. The page's answer
    // becomes the text that the next call starts from.
    openPicker(this.nav, 'RemarkInputPage', { remak: this.text }).subscribe((text) => (this.text = text));
  }

  explain(): void {
    // The last entry has content alone, without a name or a class.
    const data = [
      { name: '未上传', content: '记录只保存在手机上。', class: 'no-up' },
      { name: '已验收', content: '监理单位已确认合格。', class: 'inspected' },
      { content: '点击记录可以查看详情。' },
    ];
    openPicker(this.nav, 'DataPopupPage', { data });
  }

  chooseRoom(): void {
    // One array for each floor, the highest first, opened by an entry that has just the floor's
    // name. Floor 3, room 2 gives id '32', name '302' and `z` (3 + 2) % 4 = 1. The sums run from 2
    // to 6, so `z` stays within 0 to 3.
    const rooms = [3, 2, 1].map((floor) => [
      { name: `${floor}层` },
      ...[1, 2, 3].map((room) => ({ id: `${floor}${room}`, name: `${floor}0${room}`, z: (floor + room) % 4 })),
    ]);
    // The index becomes the value, 0 to 3, which is the range of `z` above. A colour added or
    // removed here needs the divisor there to follow.
    const legend = ['#d3dae1', '#f3c26b', '#8db9e8', '#7ccf9b'].map((color, value) => ({ color, value }));
    openPicker(this.nav, 'RoomChooserComponent', { rooms, legend }).subscribe(({ name }) => (this.room = name));
  }
}
