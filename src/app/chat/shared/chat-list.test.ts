import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ChatGroup, ChatMessage } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { holder } from '../../core/events/holder';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiNotifications } from '../../core/requests/api-notifications';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { ApiChat } from './api-chat';
import { ChatList } from './chat-list.service';
import { MessengerChannel, type Unsent } from './messenger-channel.service';

const group = (id: number, time_token: number, content = 'old') => ({ user: { id }, sender: id, receiver: 1, time_token, content }) as ChatGroup;

/** What the device has kept. */
let kept: ChatGroup[];

function open(answers: (ChatGroup[] | Error)[]) {
  TestBed.resetTestingModule();
  const unsent = signal<readonly Unsent[]>([]);
  const syncChatModuleGroup = async () => {
    const answer = answers.shift()!;
    if (answer instanceof Error) throw answer;
    return answer;
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiChat, useValue: { syncChatModuleGroup } },
      { provide: AppDatabase, useValue: {
        conversations: { loadChatGroups: async () => kept, saveChatGroups: async (groups: ChatGroup[]) => kept = groups },
        users: { loadUserById: async (id: number) => ({ id }) },
      } },
      { provide: MessengerChannel, useValue: { unsent } },
      { provide: ApiNotifications, useValue: { counterChat: async () => ({ counter: 0 }) } },
      { provide: UserProvider, useValue: { currentUser: holder({ id: 1 }), chatCounter: holder(0) } },
      { provide: SocketChannel, useValue: { on: () => () => undefined } },
      { provide: AppWindow, useValue: { isInBackground: () => false, onLeaveBackground: () => () => undefined } },
    ],
  });
  const list = TestBed.inject(ChatList);
  return { list, unsent, end: list.start(), shown: () => list.chats().map(({ user, content }) => [user.id, content]) };
}

beforeEach(() => {
  kept = [];
});

test('the chat list shows the later message of two people, whichever answer comes later, and none that was removed', async () => {
  const { list, shown } = open([
    [group(7, 20), group(8, 10)], [group(7, 20), group(8, 10)], [group(8, 40, 'newest'), group(7, 20)], [group(7, 20), group(8, 10)],
  ]);
  await vi.waitFor(() => expect(shown()).toEqual([[7, 'old'], [8, 'old']]));

  // The answer is on its way already.
  const loading = list.reload();
  const message = { id: 5, type: 'chat-message', sender: 1, senderId: 1, receiver: 8, message: 'new', time_token: 30 } as ChatMessage;
  TestBed.inject(EventBus).publish('messenger:message-stored', message);
  await loading;
  expect(shown()).toEqual([[8, 'new'], [7, 'old']]);
  await list.reload();
  expect(shown()).toEqual([[8, 'newest'], [7, 'old']]);
  await list.reload();
  expect(shown()).toEqual([[7, 'old'], [8, 'old']]);
  TestBed.inject(EventBus).publish('session:ended');
  expect(shown()).toEqual([]);
});

test('without a network the list begins with what it showed last, and a refused message shows only where there is no other', async () => {
  const first = open([[group(7, 20), group(8, 10)]]);
  await vi.waitFor(() => expect(kept.map(({ user }) => user.id)).toEqual([7, 8]));
  first.end();

  const { list, unsent, shown } = open([new Error('no network'), [group(7, 15, 'older')]]);
  await vi.waitFor(() => expect(shown()).toEqual([[7, 'old'], [8, 'old']]));
  const message = { type: 'chat-message', sender: 1, senderId: 1, receiver: 8, message: 'mine', time_token: 5, local_token: 'a' } as const;
  unsent.set([{ message, isRefused: false }]);
  expect(shown()).toEqual([[8, 'mine'], [7, 'old']]);
  unsent.set([{ message, isRefused: true }]);
  expect(shown()).toEqual([[7, 'old'], [8, 'old']]);
  // What it kept gives way to the backend's word.
  await list.reload();
  await vi.waitFor(() => expect(shown()).toEqual([[7, 'older'], [8, 'mine']]));
});
