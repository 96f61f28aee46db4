import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';

/** The end of a read that a tap has begun, and that has no place on the page to fail in. */
export const notLoaded = () => Velmor.error(() => toast('加载失败'));
