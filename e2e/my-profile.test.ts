// A Drovante's own profile page, and the code that leads others to it.
import { writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import encodeQR from 'qr';
import { findChromium } from '../scripts/tools.ts';
import { CHROMIUM_ARGS, openPerson } from './support/people.ts';
import { expect, test } from './support/test.ts';

// Nothing here needs more than the real server has.
test.use({ additions: false });

const route = 'start-tabs/tabs/my-profile';

test('Bartek sees himself as others do: his words as text, and the third of three photos', async ({ person, servers }) => {
  const known = servers.backend.town.byNick('bartek')!;
  // The text is set before bartek opens his page, so it is part of the profile that he loads. Read
  // as HTML, the tag would turn into an image and the whole string could not be found as text.
  known.hashtags = '#a <img src=x onerror=alert(1)>';
  // A copy of his first photo with an id of its own makes the third.
  known.photos.push({ ...known.photos[0]!, id: 999, drovante: false, client: true });
  const bartek = await person('bartek', { route });
  const page = bartek.locator('page-my-profile');
  await expect(page.getByText(known.hashtags)).toBeVisible();
  await expect(page.getByRole('button', { name: /^Video \d/ })).toHaveCount(2);

  const photos = page.getByRole('button', { name: /^Gallery/ });
  await expect(photos).toHaveCount(3);
  await photos.nth(2).click();
  const places = bartek.locator('photo-slides .swiper-pagination-bullet');
  await expect(places).toHaveCount(3);
  // The slides have to open at the photo that was tapped; starting at the first one would mark
  // another bullet.
  await expect(places.nth(2)).toHaveClass(/bullet-active/);
});

test("Eva's camera sees somebody else's code first, and then the one that leads to Bartek", async ({ servers }, info) => {
  const { token } = servers.control.signIn('bartek');
  const reply = await fetch(`http://localhost:${servers.ports.rest}/en/api/share/my-profile`, { headers: { Authorization: `Bearer ${token}` } });
  // The code holds just the hash, which is cut out of the link that the server hands out for
  // sharing.
  const hash = new URL((await reply.json()).url).searchParams.get('share_profile');
  const film = info.outputPath('codes.y4m');
  // The scanner has to pass over a foreign link, and then over JSON of the right form whose hash
  // belongs to nobody, before it meets bartek's.
  filmCodes(film, ['https://example.org/menu', '{"hash":".."}', JSON.stringify({ hash })]);
  // The film for the fake camera is a launch argument, so this test needs a browser of its own and
  // closes it at the end.
  const browser = await chromium.launch({ executablePath: findChromium(), args: [...CHROMIUM_ARGS, `--use-file-for-fake-video-capture=${film}`] });

  const eva = await openPerson(browser, servers, 'eva', { route });
  await eva.locator('page-my-profile').getByRole('button', { name: 'Share profile' }).click();
  await eva.getByRole('button', { name: 'DrovoQR', exact: true }).click();
  // decode() rejects when the picture cannot be read, so this also checks that her own code is a
  // real image.
  await eva.getByRole('img', { name: 'My DrovoQR' }).evaluate((code: HTMLImageElement) => code.decode());
  await eva.getByRole('button', { name: 'Scan your DrovoQR' }).click();
  await expect(eva.locator('user-profile').getByRole('heading', { name: 'bartek' })).toBeVisible();
  await eva.goBack();
  // A trial click waits until the button could be clicked but does not click it: after going back,
  // scanning is possible again without being started.
  await eva.getByRole('button', { name: 'Scan your DrovoQR' }).click({ trial: true });
  await browser.close();
});

/** What Chromium's camera shows: the code of each text, a second long. */
function filmCodes(file: string, texts: string[]): void {
  const [width, height, scale] = [640, 480, 9];
  const frames = texts.flatMap((text) => {
    // A frame is one byte of brightness per pixel, followed by two colour planes of a quarter of
    // that size: 640 * 480 * 3 / 2 = 460800 bytes. 128 in the colour planes means no colour, and
    // 235 is white.
    const picture = Buffer.alloc((width * height * 3) / 2, 128).fill(235, 0, width * height);
    // The matrix is scaled already, so an entry is a pixel; 16 is black. The code starts 40 rows
    // down and 100 pixels in. The 440 rows below have room for 48 modules of 9 pixels, margin
    // included; a larger code would run into the colour planes.
    encodeQR(text, 'raw', { scale }).forEach((row, y) => row.forEach((isDark, x) => isDark && picture.writeUInt8(16, (y + 40) * width + x + 100)));
    // Five frames at five per second make the second, and each needs its own FRAME line.
    return Array.from({ length: 5 }, () => [Buffer.from('FRAME\n'), picture]).flat();
  });
  writeFileSync(file, Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F5:1 Ip A1:1 C420jpeg\n`), ...frames]));
}
