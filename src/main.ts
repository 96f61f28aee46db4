import { provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular/provide';
import { AppRootComponent } from './core/app-root.component';
import './theme/icons';

bootstrapApplication(AppRootComponent, {
  providers: [provideZoneChangeDetection(), provideIonicAngular({ mode: 'ios' })],
}).catch((error) => console.error(error));
