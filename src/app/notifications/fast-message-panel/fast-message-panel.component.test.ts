import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { ApiNews } from '../../wallet/shared/api-news';
import { FastMessagePanelComponent } from './fast-message-panel.component';

test('the badge counts what is unread once this piece was read', async () => {
  // Marking as read lowers this number and the count returns it. The badge can reach 2 only if the
  // panel marks first and counts afterwards; the other way round it would stay at 3.
  let unread = 3;
  const fastMessageCounter = signal(unread);
  const news = { fastMessageReaded: async () => void unread--, fastMessageUnreadCounter: async () => unread };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: UserProvider, useValue: { fastMessageCounter } },
      { provide: ApiNews, useValue: news },
      { provide: Panel, useValue: new Panel(() => undefined) },
    ],
  });
  const panel = TestBed.createComponent(FastMessagePanelComponent);
  panel.componentRef.setInput('news', { id: 7, fast_message_object: { title: '', subtitle: '', content: '' } });
  await panel.whenStable();
  // The panel does not let anyone wait for its reading, so the badge is polled.
  await expect.poll(fastMessageCounter).toBe(2);
});
