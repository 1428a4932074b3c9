import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { FastMessagePanelComponent } from './fast-message-panel.component';

test('the badge counts what is unread once this piece was read', async () => {
  let unread = 3;
  const fastMessageCounter = signal(unread);
  const user = { fastMessageCounter, fastMessageReaded: async () => void unread--, fastMessageUnreadCounter: async () => unread };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: UserProvider, useValue: user }, { provide: Panel, useValue: new Panel(() => undefined) }],
  });
  const panel = TestBed.createComponent(FastMessagePanelComponent);
  panel.componentRef.setInput('news', { id: 7, fast_message_object: { title: '', subtitle: '', content: '' } });
  await panel.whenStable();
  await expect.poll(fastMessageCounter).toBe(2);
});
