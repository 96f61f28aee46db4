import {
  BehaviorSubject,
  catchError,
  concat,
  concatMap,
  defer,
  EMPTY,
  filter,
  finalize,
  firstValueFrom,
  from,
  map,
  of,
  Subject,
  Subscription,
  takeUntil,
  tap,
  throwError,
  timer,
  toArray,
  type Observable,
} from 'rxjs';
import type { Api } from '../../api/api';
import { isUnanswered } from '../../api/refusal';
import type { PermissionTree } from '../../api/v2/accounts/permission.model';
import type { Membership, TokenAnswer, UserProfile } from '../../api/v2/accounts/user.model';
import { ApiConnection, type WaitingRequest } from '../connection/api-connection';
import { toast } from '../toast';
import { readJson } from '../values/read-json';
import { Velmor, type ContextEnterprise } from '../velmor';
import { encryptPassword } from './encrypt-password';
import { isInitialPassword } from './password-rules';
import { isPermitted, permissionValue } from './permission-rules';
import { roleTypeOf } from './role-type';
import { userLeaves } from './same-user';
import type { SignedInUser } from './signed-in-user.model';
import { siteRecord } from './site-record';

export interface LoginForm {
  username: string;
  password: string;
  grant_type: string;
  code: string;
  sign: string;
}

/** The settings table, as far as the sign-in needs it. */
export interface SettingsRecords {
  get(id: string): Observable<{ id: string; data: any } | undefined>;
  addOrUpdate(record: { id: string; data: unknown }): Observable<unknown>;
  delete(id: string): Observable<unknown>;
  danger_clear_all_local_data(): Promise<void>;
}

/** Whose data the phone holds. Unlike the profile, it outlasts a sign-out that leaves the data. */
interface Owner {
  id: string | number;
  name: string;
}

const SIGN_IN_RECORDS = ['token', 'user', 'profile'];
/** What goes from the web view's storage with the sign-in: what each workbench shows the user. */
const isOfUser = (key: string) => SIGN_IN_RECORDS.includes(key) || key.startsWith('workbench ');
/** So long a server that has answered without a list of parameters is not asked again. */
const PAUSE = 60_000;

/** Knows who is signed in, in which enterprise, and what he may do there. */
export class AuthService {
  user?: SignedInUser;
  readonly currentUser = new BehaviorSubject<SignedInUser | undefined>(undefined);
  readonly currentEnterpise = new BehaviorSubject<Membership | undefined>(undefined);
  /** Whether the data of the user with that name may go, since someone else signs in. The app's root knows how to ask. */
  mayWipe: (owner: string) => Promise<boolean> = async () => false;

  /** Ends what is still being fetched for the user who leaves. */
  private readonly leaving = new Subject<void>();
  /** What is being fetched for the enterprise chosen last. */
  private readonly queries = { permission: Subscription.EMPTY, parameters: Subscription.EMPTY };
  /** What of it is missing or another enterprise's, until the server has answered. */
  private readonly lacks = { permission: false, parameters: false };

  constructor(
    readonly api: Api,
    private readonly settings: SettingsRecords,
  ) {
    const { events } = Velmor;
    const login = (waiting: WaitingRequest) => events.emit('auth:autologin', waiting);
    events.on('auth:autologin', (waiting) => events.emit('auth:loginpage', waiting), this);
    for (const name of ['network:changed', 'request:answered'] as const)
      events.on(name, () => this.completeEnterprise(), this);
    events.on(
      'auth:token',
      (waiting: WaitingRequest) =>
        this.token().subscribe({
          next: (token) => {
            if (!token) return login(waiting);
            waiting.next(token);
            waiting.complete();
          },
          error: () => login(waiting),
        }),
      this,
    );
  }

  current(): SignedInUser | undefined {
    return this.user;
  }

  token(): Observable<string | undefined> {
    return defer(() => {
      if (ApiConnection.token) return of(ApiConnection.token);
      return this.settings.get('token').pipe(
        map((record) => {
          // A login may have brought a token while the table was read.
          const token = ApiConnection.token ?? record?.data ?? localStorage.getItem('token') ?? undefined;
          this.api.security.setToken(token);
          return token;
        }),
      );
    });
  }

  /** The profile from the phone, refreshed in the background where the configuration says so, or from the server. */
  profile(): Observable<SignedInUser | undefined> {
    return this.settings.get('profile').pipe(
      concatMap((record) => {
        const profile: SignedInUser | undefined = record?.data ?? storedProfile();
        if (!profile) return this.profile_online();
        return this.saveProfile(profile).pipe(
          concatMap(() => (Velmor.config.get('auth:profile:refresh') ? this.refresh() : of(undefined))),
          map(() => this.user),
        );
      }),
    );
  }

  profile_online(): Observable<SignedInUser | undefined> {
    return this.remote().pipe(
      concatMap((profile) => this.settings.get('site').pipe(map((site) => ({ profile, site: site?.data })))),
      concatMap(({ profile, site }) => {
        const entry = entryOf(profile, site?.id, site?.unitId);
        if (!entry) return of(profile);
        return this.fetchPermission(entry, profile).pipe(
          map((permission) => ({ ...profile, enterprise: entry, permission })),
        );
      }),
      concatMap((profile) => this.saveProfile(profile)),
      concatMap((profile) => (profile ? this.configure().pipe(map(() => profile)) : of(profile))),
      takeUntil(this.leaving),
    );
  }

  /** A token that comes with the profile takes effect in the same moment: no request has one without the other. */
  saveProfile(profile?: UserProfile & Partial<SignedInUser>, token?: string): Observable<SignedInUser | undefined> {
    if (!profile) return of(undefined);
    return this.settings.get('site').pipe(
      concatMap((site) => {
        const entry = entryOf(profile, site?.data?.id, site?.data?.unitId);
        if (!entry) {
          const failure = { message: '此帐号未绑定工程' };
          Velmor.events.emit('message:toast', failure);
          return throwError(() => failure).pipe(finalize(() => this.signOut()));
        }
        const previous = this.user?.id === profile.id ? this.user : undefined;
        const isElsewhere = !!profile.enterprise && this.goesElsewhere(profile.enterprise, entry);
        const hasPermission = profile.permission && profile.enterprise && !isElsewhere;
        const permission = hasPermission ? profile.permission : (previous?.permission ?? profile.permission);
        const user = Object.assign(profile, { enterprises: profile.enterprises!, enterprise: entry, permission });
        this.user = user;
        if (token) this.api.security.setToken(token);
        const { id, userName, projects } = user;
        const displayName = user.displayName || user.name || userName;
        Velmor.user = { id, name: userName, displayName, enterprise: inShort(entry), projects, permission };

        if (!previous) this.currentUser.next(user);
        if (!previous || !hasPermission) this.changeEnterprise(entry.partyId, entry.id);
        return concat(
          this.settings.addOrUpdate({ id: 'owner', data: ownerOf(user) }),
          this.settings.addOrUpdate({ id: 'site', data: siteRecord(entry) }),
          this.settings.addOrUpdate({ id: 'profile', data: user }),
        ).pipe(
          toArray(),
          map(() => user),
        );
      }),
    );
  }

  remoteProfile(): void {
    this.remote()
      .pipe(
        concatMap((profile) => this.saveProfile(profile)),
        takeUntil(this.leaving),
      )
      .subscribe(Velmor.ok(), Velmor.error());
  }

  /**
   * `confirm` sees the token before anything of it is stored. It may return a stream, on whose value the login goes
   * on; when that stream completes without one, the login ends there. So it does when the phone holds what
   * another user has not sent, and the new one leaves it alone.
   */
  login(
    form: LoginForm,
    confirm: (answer: TokenAnswer) => Observable<TokenAnswer> | null | undefined | void,
  ): Observable<unknown> {
    const { security } = this.api;
    return defer(() => from(encryptPassword(form.password))).pipe(
      concatMap((password) =>
        password
          ? security.token(form.username, password, form.grant_type, form.code, form.sign, { token: false })
          : throwError(() => ({ code: 400, msg: '密码无法加密，请联系管理员' })),
      ),
      concatMap((answer) =>
        // Without `token`, a refusal fails the login instead of waiting for another one.
        security.profile(undefined, { token: false, bearer: answer.access_token }).pipe(
          concatMap((profile) => this.admit(profile, answer.access_token)),
          map(() => answer),
        ),
      ),
      concatMap((answer) => confirm(answer) ?? of(answer)),
      concatMap(({ access_token }) => {
        security.setToken(access_token);
        return this.settings.addOrUpdate({ id: 'token', data: access_token });
      }),
      concatMap(() => {
        const initialPassword = isInitialPassword(form.username, form.password);
        return this.settings.addOrUpdate({ id: 'user', data: { username: form.username, initialPassword } });
      }),
    );
  }

  resetPassword(body: { emailAddressOrMobileNo: string; oldPassword?: string; newPassword: string }) {
    // Repeated after a lost answer, it would be refused: the old password has changed.
    return this.api.security.resetPassword(body, { appends: true });
  }

  /**
   * Returns at once; whoever needs the new permissions listens to `currentUser` or `currentEnterpise`. Who belongs to
   * several units of the site works for the one with that id.
   */
  changeEnterprise(partyId: string, unitId?: string): void {
    const { user } = this;
    if (!user) return;
    const entry = entryOf(user, partyId, unitId)!;
    this.goesElsewhere(user.enterprise, entry);
    user.enterprise = entry;
    Velmor.enterpriseId = partyId;
    Velmor.user!.enterprise = inShort(entry);

    this.stopQueries();
    if (this.lacks.parameters) this.completeParameters();
    this.completePermission(() => {
      // What he may do elsewhere says nothing about this enterprise.
      if (this.lacks.permission) this.user!.permission = Velmor.user!.permission = undefined;
      this.publish();
    });
  }

  signOut(): void {
    this.stopFetching();
    const deletions = SIGN_IN_RECORDS.map((id) =>
      this.settings.delete(id).pipe(
        catchError((failure) => {
          Velmor.error()(failure);
          return EMPTY;
        }),
      ),
    );
    concat(...deletions).subscribe({
      complete: () => {
        forgetUser();
        this.api.security.setToken(null);
        this.user = undefined;
        this.currentUser.next(undefined);
        Velmor.events.emit('auth:loginpage');
      },
    });
  }

  /** 0 while nobody is signed in. */
  getRoleType(): number {
    const entry = this.user?.enterprise;
    return entry ? roleTypeOf(entry) : 0;
  }

  getUserType(): number {
    return this.getRoleType();
  }

  /**
   * Whether the user holds a permission, named by its path: "batch.check". After "==" or "!=" may stand a literal,
   * and a comparison that holds takes the permission away: "batch.role != 4" is for role 4 only.
   */
  can(expression?: string | null): boolean {
    if (String(this.user?.id) === '1') return true;
    return !!expression && isPermitted(this.user?.permission, expression);
  }

  getValue(path?: string | null): any {
    return path ? permissionValue(this.user?.permission, path) : null;
  }

  /** Fails when what comes is no profile: the old one stays. */
  private remote(): Observable<UserProfile> {
    return this.api.security.profile().pipe(
      tap((profile) => {
        if (!Array.isArray(profile?.enterprises)) throw { message: '没有取到用户信息，请重试' };
      }),
    );
  }

  private admit(profile: UserProfile, token: string): Observable<unknown> {
    if (!Array.isArray(profile?.enterprises)) return throwError(() => ({ code: 400, msg: '此帐号不能登录本区' }));
    // Who has no enterprise is about to be refused: nothing is wiped for him.
    const isFree = profile.enterprises.length ? from(this.freePhoneFor(profile)) : of(true);
    return isFree.pipe(
      filter(Boolean),
      concatMap(() => this.saveProfile(profile, token).pipe(tap({ error: () => this.api.security.setToken(null) }))),
    );
  }

  /** Stops the work of the user before and wipes his data; false when it is to stay. */
  private async freePhoneFor({ id }: UserProfile): Promise<boolean> {
    const isOther = (user?: Pick<Owner, 'id'>) => !!user && String(user.id) !== String(id);
    try {
      const owner = await this.owner();
      if (isOther(owner) && !(await this.mayWipe(owner!.name))) return false;
      if (isOther(owner) || isOther(Velmor.user)) {
        this.stopFetching();
        userLeaves.next();
      }
      if (isOther(owner)) {
        await this.settings.danger_clear_all_local_data();
        forgetUser();
      }
      return true;
    } catch (error) {
      Velmor.error()(error);
      throw { code: 500, msg: '离线数据清除失败，请重试' };
    }
  }

  private async owner(): Promise<Owner | undefined> {
    const read = async (id: string) => (await firstValueFrom(this.settings.get(id)))?.data;
    const profile = (await read('profile')) ?? storedProfile();
    return (await read('owner')) ?? (profile && ownerOf(profile));
  }

  private stopFetching(): void {
    this.leaving.next();
    this.stopQueries();
  }

  private stopQueries(): void {
    this.queries.parameters.unsubscribe();
    this.queries.permission.unsubscribe();
  }

  /** Each unit has permissions of its own; the parameters are the site's. */
  private goesElsewhere(before: Membership, entry: Membership): boolean {
    const isOtherSite = before.partyId !== entry.partyId;
    const isOther = isOtherSite || before.id !== entry.id;
    if (isOtherSite) this.lacks.parameters = true;
    if (isOther) this.lacks.permission = true;
    return isOther;
  }

  /** Without a connection each enterprise keeps the permissions that it had last. */
  private fetchPermission({ partyId, mid }: Membership, { id }: UserProfile): Observable<PermissionTree> {
    return this.api.permission.queryUser(partyId, mid ?? id, null, null, { cacheMode: 2 });
  }

  /** A site may have been chosen without a connection, or an answer lost. */
  private completeEnterprise(): void {
    if (!this.user) return;
    if (this.lacks.parameters && this.queries.parameters.closed) this.completeParameters();
    if (this.lacks.permission && this.queries.permission.closed) this.completePermission();
  }

  private completeParameters(): void {
    this.queries.parameters = this.fetchParameters()
      .pipe(
        tap({ error: Velmor.error() }),
        catchError((failure) => (isUnanswered(failure) ? EMPTY : timer(PAUSE))),
      )
      .subscribe();
  }

  private completePermission(failed?: () => void): void {
    this.queries.permission = this.fetchPermission(this.user!.enterprise, this.user!).subscribe((permission) => {
      this.lacks.permission = false;
      this.user!.permission = Velmor.user!.permission = permission;
      // Kept, so that the next start has it without a connection.
      this.settings.addOrUpdate({ id: 'profile', data: this.user }).subscribe(Velmor.ok(), Velmor.error());
      this.publish();
    }, Velmor.error(failed));
  }

  private publish(): void {
    this.currentEnterpise.next(this.user!.enterprise);
    this.currentUser.next(this.user);
  }

  /** The stored list serves until the new one has come. */
  private refresh(): Observable<unknown> {
    return this.settings.get('partmeters').pipe(
      tap((record) => {
        if (record?.data) Velmor.config.reset(record.data);
        this.profile_online().subscribe({ error: Velmor.error(() => this.missParameters()) });
      }),
    );
  }

  /** A list that is lost keeps nobody out: the next request that gets through asks for it again. */
  private configure(): Observable<unknown> {
    return this.fetchParameters().pipe(
      catchError((failure) => {
        Velmor.error(() => this.missParameters())(failure);
        return of(undefined);
      }),
    );
  }

  private missParameters(): void {
    this.lacks.parameters = true;
    this.settings.get('partmeters').subscribe((record) => {
      if (!record?.data) toast('配置未能加载，部分功能暂不可用');
    });
  }

  private fetchParameters(): Observable<unknown> {
    const { enterpriseId } = Velmor;
    return this.api.security.parametersGet(enterpriseId).pipe(
      tap((parameters) => {
        // The user may have gone on to another enterprise, which has parameters of its own.
        if (enterpriseId !== Velmor.enterpriseId) return;
        if (!Array.isArray(parameters)) throw { message: '没有取到配置' };
        this.lacks.parameters = false;
        Velmor.config.replace(parameters);
        this.settings.addOrUpdate({ id: 'partmeters', data: parameters }).subscribe(Velmor.ok(), Velmor.error());
      }),
    );
  }
}

function entryOf(profile: UserProfile | undefined, partyId?: string, unitId?: string): Membership | undefined {
  const entries = profile?.enterprises ?? [];
  const ofSite = entries.filter((entry) => entry.partyId === partyId);
  return ofSite.find(({ id }) => id === unitId) ?? ofSite[0] ?? entries[0];
}

function ownerOf({ id, name, displayName, userName }: UserProfile): Owner {
  const person = displayName || name;
  return { id, name: person && person !== userName ? `${person}（${userName}）` : userName };
}

function inShort({ id, name, mid, type, partyId }: Membership): ContextEnterprise {
  return { id, name, mid, type, partyId };
}

function forgetUser(): void {
  for (const key of Object.keys(localStorage).filter(isOfUser)) localStorage.removeItem(key);
}

const storedProfile = (): SignedInUser | undefined => readJson(localStorage.getItem('profile'));
