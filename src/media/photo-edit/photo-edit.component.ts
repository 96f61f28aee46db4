/*
 * Joins a sketch and a pen bar for one photo: events of the bar become calls on the sketch, and
 * both get the same colour. Going back and saving leave through `close`, which answers with `path`
 * as it stands then.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { PenBarComponent } from './pen-bar.component';
import type { PenColor } from './pen-colors';
import { PhotoSketchComponent } from './photo-sketch.component';

/** Marks a photo that lies on the phone. It answers with the address of the photo to use from now on. */
@Component({
  selector: 'photo-edit',
  imports: [IonContent, PenBarComponent, PhotoSketchComponent],
  template: `
    <ion-content [scrollY]="false">
      <photo-sketch [src]="path" [color]="color" (ready)="isReady = true"></photo-sketch>
    </ion-content>
    <pen-bar
      [color]="color"
      [ready]="isReady"
      (colorChange)="selColor($event)"
      (back)="close()"
      (clear)="clear()"
      (save)="save()"
    ></pen-bar>
  `,
  styles: `
    photo-sketch {
      height: 100%;
    }
  `,
})
export default class PhotoEditComponent {
  path = '';
  color: PenColor = 'red';
  /**
   * Raised when the sketch has drawn the photo.
   */
  isReady = false;

  @ViewChild(PhotoSketchComponent) private readonly sketch!: PhotoSketchComponent;
  private readonly nav = inject(Navigator);

  close(): void {
    this.nav.close(this.path);
  }

  selColor(color: PenColor): void {
    this.color = color;
  }

  clear(): void {
    this.sketch.clear();
  }

  async save(): Promise<void> {
    // Lowered before the wait, so that nothing is cleared or saved again meanwhile.
    this.isReady = false;
    try {
      // Replaced only on success: after a failure, going back still answers with the earlier
      // address.
      this.path = await this.sketch.save();
      this.close();
    } catch (error) {
      Velmor.error()(error);
      toast((error as Error).message || '保存失败');
      this.isReady = true;
    }
  }
}
