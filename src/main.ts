import { provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, RouteReuseStrategy } from '@angular/router';
import { IonicRouteStrategy, provideIonicAngular } from '@ionic/angular';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { DictionaryLoader } from './app/core/language';
import { AppRootComponent } from './app/shell/root/root.component';
import { routes } from './app/shell/routes';

bootstrapApplication(AppRootComponent, {
  providers: [
    provideZonelessChangeDetection(),
    provideIonicAngular(),
    provideRouter(routes),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideTranslateService({ fallbackLang: 'en', loader: provideTranslateLoader(DictionaryLoader) }),
  ],
}).catch((error: unknown) => console.error(error));
