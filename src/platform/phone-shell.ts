import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';

const isPhone = Capacitor.isNativePlatform();

/** The first page is there: the splash screen goes, the status bar takes the header's colours. */
export function showApp(): void {
  if (!isPhone) return;
  void StatusBar.setStyle({ style: Style.Dark });
  void SplashScreen.hide();
}

/** What Android's back button does on the first page; other phones have no such button. */
export function leaveApp(): void {
  if (isPhone) void App.minimizeApp();
}
