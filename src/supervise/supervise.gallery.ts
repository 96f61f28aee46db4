import closure from './closure/closure-entries';
import daily from './daily/daily-entries';

export default [...closure, ...daily];
