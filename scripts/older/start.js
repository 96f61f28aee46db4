// Runs where index.html misses what the app needs, so it is written in the script of 2015: in a web view before
// Chromium 110 it loads the files of this folder in place of the page's own, in an older one it says what to do.
(function () {
  var agent = navigator.userAgent;
  var version = +(/Chrome\/(\d+)/.exec(agent) || [])[1];
  var system = /\bOS (\d+)_(\d+)/.exec(agent);

  function show(text) {
    write('<p style="margin: 30vh 24px 0; font: 18px/1.6 sans-serif">' + text + '</p>');
  }

  function write(text) {
    // What the page holds after this becomes a comment.
    document.write(text + '<!--');
  }

  if (version >= OLDEST) write(APP);
  else if (version)
    show(
      '手机的系统组件 Android System WebView 版本过旧（' +
        version +
        '），应用无法运行。请更新手机系统，或在应用商店中更新该组件，然后重新打开。',
    );
  else if (system && +system[1] + system[2] / 100 < 16.04)
    show(
      '手机的 iOS 版本过旧（' +
        system[1] +
        '.' +
        system[2] +
        '），应用无法运行。请在“设置”中将系统更新到 16.4 或以上。',
    );
})();
