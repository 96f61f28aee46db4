/** What a supervision station has found of a sample. */
export const WitnessStatus = { Untested: 1, Pass: 2, Fail: 4, Other: 8 } as const;

/** One sampling test of a material. */
export interface MaterialTest {
  id: string;
  /** The station's material record that holds the test. */
  bid: string;
  libId: string;
  contentName: string;
  /** The number of the sampling. */
  code: string;
  qrCode?: string;
  /** `WitnessStatus` */
  status?: number;
  checkDate?: string;
  /** A group of photos, as is `factoryCertificate`. */
  materialSubmissionForm?: string;
  factoryCertificate?: string;
}

export interface MaterialTestReport {
  reportNumber: string;
  sampleName: string;
  /** `WitnessStatus` */
  reportResult: number;
  /** An address inside the station's system, which the phone cannot open. */
  reportFile: string;
}

export interface MaterialTestDetail {
  testReport?: MaterialTestReport[] | null;
}

/** A sample that carries a QR code. */
export interface TaggedSample {
  /** The code's number, "|" and further parts. */
  qrId?: string;
}

/** One strength test of concrete specimens. */
export interface ConcreteTest {
  id: string;
  structpart: string;
  /** What is tested. */
  projectNameJson: string;
  /** The design strength grade. */
  sheJiDengJi: string;
  statusDesc: string;
  /** When the sample was taken. */
  slDate?: string;
}

export interface ConcreteTestDetail extends ConcreteTest {
  engineeringName?: string;
  customName?: string;
  spnName?: string;
  slName?: string;
  spnDate?: string;
  engineeringLongitude?: string;
  reportNum?: string;
  verifyDate1?: string;
  contrastValue1?: string | number;
  contrastValue2?: string | number;
  contrastValue3?: string | number;
  exceptionShiKuanCount?: number;
  vspnName?: string;
  verifyType?: string;
  verifyUnitNum?: string;
  producefactory?: string;
  /** How the specimens were cured. */
  yanghutiaojian?: string;
  /** 1 when the sample was verified. */
  isYanYang?: number | string;
  /** The file group of the report. */
  testReport?: string;
}
