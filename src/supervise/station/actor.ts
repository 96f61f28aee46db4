import { inject } from '@angular/core';
import { AuthService } from '@app/core/user/auth-service';

export interface Actor {
  id: string | number;
  name: string;
  mobile: string;
}

export const creator = ({ id, name, mobile }: Actor) => ({
  creatorUserId: id,
  creatorUserName: name,
  creatorUserMobileNo: mobile,
});

/** A field of a page. It tells who is signed in, as the stations' records name him: not by his account. */
export function currentActor(): () => Actor {
  const auth = inject(AuthService);
  return () => {
    const { id, name, userName, mobile } = auth.current()!;
    return { id, name: name || userName, mobile };
  };
}
