/*
 * Offers two kinds of models side by side: samples loaded from the local templates, and the groups
 * parsed from `material.model`. Choosing sets `selected` on the model objects, and `ok` gathers
 * the marks of both kinds into the names it closes with. A typed model is first looked up among
 * them and is added to the material's text only if it is new.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import type { Material, MaterialAcceptanceRow } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import type { LocalMaterial } from '../store/local-material';
import { askModel } from './ask-text';
import { chosenModels, readModels, writeModels, type Model, type ModelGroup } from './model-groups';

/** A model of which the contract has sealed a sample. */
interface Sample extends Model {
  parameter?: string;
}

/** Chooses the models that were delivered of one brand. Answers with their names. */
@Component({
  selector: 'material-model-select',
  imports: [
    ChoiceMark,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadState,
    PageHeader,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './material-model-select.page.html',
  styles: `
    .heading {
      display: flex;
      align-items: center;
      margin-top: 8px;
      background: var(--surface);
    }
    b {
      max-width: 40%;
      min-width: 84px;
      padding-left: var(--gap);
    }
    velmor-searchbar {
      flex: 1;
      min-width: 0;
    }
    .sample {
      display: flex;
      align-items: center;
      padding-right: 8px;
    }
    .sample ion-button {
      flex: none;
    }
    .chips {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
    }
    .chip {
      gap: 2px;
      padding: 4px;
      overflow-wrap: anywhere;
    }
  `,
})
export default class MaterialModelSelectPage implements OnInit {
  material!: Material;
  currentMaterial!: Pick<MaterialAcceptanceRow, 'materialName' | 'brandName'>;
  local!: LocalMaterial;

  /**
   * Parsed anew when the page opens. The marks live on these objects, so replacing one loses its
   * choice.
   */
  models: ModelGroup[] = [];
  /** By their names. A model that is among them is offered only there. */
  samples = new Map<string, Sample>();
  readonly templetModels = loader(() => this.readSamples(), []);

  protected readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.models = readModels(this.material.model);
    // Without this setting `samples` stays empty, and the models of the material are all there is
    // to choose from.
    if (this.local.config.showMaterialTemplet) this.templetModels.load();
  }

  selectModel(model: Model): void {
    // Changes the object in place, so that a sample is marked both in the loaded list and in the
    // map.
    model.selected = !model.selected;
  }

  view({ name, parameter }: Sample): void {
    this.dialogs.alert(parameter || '暂无参数', name);
  }

  modelCustom(group: ModelGroup): void {
    askModel(this.dialogs).subscribe((name) => {
      // Samples come first, because a model that is also a sample is shown among the samples;
      // marking its twin in the group would not be seen.
      const known = this.samples.get(name) ?? group.models.find((model) => model.name === name);
      // A known model is just marked, and nothing is stored.
      if (known) return void (known.selected = true);
      group.models = [...group.models, { name, selected: true }];
      // Writes all groups and not just this one, since the material keeps them in a single text.
      // It must follow the line above, or the new model would be missing from that text.
      this.material.model = writeModels(this.models);
      this.local.amend(this.material, { model: this.material.model }).subscribe({ error: notSaved() });
    });
  }

  ok(): void {
    // Samples stand first by their own names, then the combinations: 封样 with A and X from two
    // groups gives 封样 and A/X.
    const names = chosenModels(this.templetModels.value, this.models);
    // An empty choice keeps the page open, so whoever opened it never gets an empty list from
    // here.
    if (names.length) this.nav.close(names);
    else toast('请选择规格型号！');
  }

  private readSamples() {
    const { materialName, brandName } = this.currentMaterial;
    // Both names must match exactly; samples of the same material from another brand are left out.
    return this.local.localMaterialTemplate
      .findAll((template) => template.name === materialName && template.brandName === brandName)
      .pipe(
        map((templates) => {
          const samples = templates.map(({ extend1, parameter }): Sample => ({ name: extend1, parameter }));
          // Map and list hold the same objects. Copies would break `modelCustom`, whose mark on a
          // sample from the map has to reach the list that `ok` reads.
          this.samples = new Map(samples.map((sample) => [sample.name, sample]));
          return samples;
        }),
      );
  }
}
