/*
 * Shows a numbered table of problems and, below it, one read-only block of files for each entry of
 * `onlineFile`. The class loads nothing and has no inputs, so its fields must be set from outside
 * by whoever opens the page. Both lists tell "not given" from "empty": while a list is undefined
 * its section stays blank under the caption, and an empty array shows 暂无数据.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** The problems of a stop-work order and the files with which it was answered. */
@Component({
  selector: 'see-problem',
  imports: [ImagesCameraComponent, IonContent, PageHeader],
  template: `
    <page-header title="责令停工通知书编号" />
    <ion-content>
      <div class="sub-title">问题列表</div>
      @if (problems?.length) {
        <table>
          <thead>
            <tr>
              <th>序号</th>
              <th>问题项</th>
            </tr>
          </thead>
          <tbody>
            @for (problem of problems; track $index) {
              <tr>
                <td class="number">{{ $index + 1 }}</td>
                <td>{{ problem.docCheckProblem }}</td>
              </tr>
            }
          </tbody>
        </table>
      } @else if (problems) {
        <p class="none">暂无数据</p>
      }
      <div class="sub-title">整改回复报告、复工申请单</div>
      @for (files of onlineFile; track $index) {
        <section>
          <b>{{ files.type }}</b>
          <images-camera
            [group]="files.group"
            [isView]="true"
            [seepdf]="true"
            [index]="index"
            [redirectUrl]="redirectUrl"
          />
        </section>
      }
      @if (onlineFile?.length === 0) {
        <p class="none">暂无数据</p>
      }
    </ion-content>
  `,
  styles: `
    table {
      width: 100%;
      background: var(--surface);
    }
    th,
    td {
      padding: 12px;
      border: 1px solid var(--line);
    }
    .number {
      width: 64px;
      text-align: center;
    }
    section,
    .none {
      margin: 0;
      padding: 12px var(--gap);
      background: var(--surface);
    }
    .none {
      color: var(--text-soft);
      text-align: center;
    }
  `,
})
export default class SeeProblemComponent {
  /**
   * Leave this undefined while the answer is still unknown, since an empty array already tells the
   * user that there are no problems. Row numbers come from the position, so the order given here
   * is the order shown.
   */
  problems?: { docCheckProblem?: string }[];
  /** `type` is the caption. */
  onlineFile?: { type: string; group: string }[];
  /** The address of the document server. */
  redirectUrl?: string;
  /**
   * Goes together with `redirectUrl` to each block of files unchanged, so the groups on one page
   * must belong to the same document server.
   */
  index?: number;
}
