import centre from './centre/centre-entries';
import closure from './closure/closure-entries';
import daily from './daily/daily-entries';
import report from './report/report-entries';

export default [...centre, ...closure, ...daily, ...report];
