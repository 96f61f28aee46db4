/*
 * Renders the list for one batch under three layouts and compares the lines on screen. The same
 * component stays open throughout, so the later expectations also prove that a changed setting is
 * noticed.
 */
import { TestBed } from '@angular/core/testing';
import { AppConfig } from '@app/core/app-config';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { RoleBatchsChecksListComponent } from './role-batchs-checks-list.component';

/**
 * There is no mainDate or superDate, so 施工方 and 监理 get no line in any layout.
 */
const batch = {
  ...{ batchNo: 1, branchDate: '2019-03-05T10:20', branchResult: '1' },
  ...{ projectDate: '2019-03-06', projectResult: '4', projectTimes: 1 },
  ...{ partyADate: '2019-03-07', partyAResult: '1', partyATimes: 1 },
  ...{ thirdDate: '2019-03-08', thirdResult: '1', thirdTimes: 2 },
};

it("the layout decides whose checks the developer's lines show, also while the list is open", () => {
  Velmor.config = new AppConfig();
  TestBed.configureTestingModule({ providers: [{ provide: AuthService, useValue: { getRoleType: () => 1 } }] });
  const fixture = TestBed.createComponent(RoleBatchsChecksListComponent);
  fixture.componentRef.setInput('items', [batch]);
  const lines = (layout?: number) => {
    Velmor.config.set({ sys_api_use_mode: layout });
    fixture.detectChanges();
    const shown: Element[] = [...fixture.nativeElement.querySelectorAll('.party')];
    return shown.map(({ children: [label, result] }) => `${label.textContent} ${result.textContent}`);
  };
  expect(lines()).toEqual(['分包 自检合格', '集团 抽查合格']);
  expect(lines(1)).toEqual(['分包 自检合格', '项目部 抽查不合格', '集团 抽查合格']);
  // The string counts as layout 2: 项目部 now reads partyA's passed first check, and 集团 the third
  // party's, whose count of 2 makes it 复抽.
  expect(lines('2' as unknown as number)).toEqual(['分包 自检合格', '项目部 抽查合格', '集团 复抽合格']);
});
