import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { failureText } from '../sender';

/** Failure callback of what a page loads: tells the user. */
export const loadFailed = () => Velmor.error((failure) => toast(failureText(failure, '加载失败')));
