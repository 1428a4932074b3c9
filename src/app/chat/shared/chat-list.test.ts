import { TestBed } from '@angular/core/testing';
import type { ChatGroup, ChatMessage } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { holder } from '../../core/events/holder';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiNotifications } from '../../core/requests/api-notifications';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { ApiChat } from './api-chat';
import { ChatList } from './chat-list.service';

const group = (id: number, time_token: number, content = 'old') => ({ user: { id }, sender: id, receiver: 1, time_token, content }) as ChatGroup;

test('the chat list shows the later message of two people, whichever answer comes later', async () => {
  const answers = [[group(7, 20), group(8, 10)], [group(7, 20), group(8, 10)], [group(8, 40, 'newest'), group(7, 20)]];
  const syncChatModuleGroup = vi.fn(async () => answers.shift()!);
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiChat, useValue: { syncChatModuleGroup } },
      { provide: ApiNotifications, useValue: { counterChat: async () => ({ counter: 0 }) } },
      { provide: UserProvider, useValue: { currentUser: holder({ id: 1 }), chatCounter: holder(0) } },
      { provide: SocketChannel, useValue: { on: () => () => undefined } },
      { provide: AppWindow, useValue: { isInBackground: () => false, onLeaveBackground: () => () => undefined } },
    ],
  });
  const list = TestBed.inject(ChatList);
  const shown = () => list.chats().map(({ user, content }) => [user.id, content]);
  const end = list.start();
  await vi.waitFor(() => expect(shown()).toEqual([[7, 'old'], [8, 'old']]));

  const message = { id: 5, type: 'chat-message', sender: 8, senderId: 8, receiver: 1, message: 'new', time_token: 30 } as ChatMessage;
  TestBed.inject(EventBus).publish('messenger:render-message', message);
  await vi.waitFor(() => expect(shown()).toEqual([[8, 'new'], [7, 'old']]));
  // This answer was on its way before the message.
  await list.reload();
  expect(shown()).toEqual([[8, 'new'], [7, 'old']]);
  await list.reload();
  expect(shown()).toEqual([[8, 'newest'], [7, 'old']]);
  end();
  expect(shown()).toEqual([]);
});
