/*
 * Joins the galleries of the four subfolders into one list.
 */
import centre from './centre/centre.gallery';
import closure from './closure/closure.gallery';
import daily from './daily/daily.gallery';
import report from './report/report.gallery';

export default [...centre, ...closure, ...daily, ...report];
