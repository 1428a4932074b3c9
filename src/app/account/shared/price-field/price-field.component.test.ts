import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PriceSuggestionService } from '../price-suggestions.service';
import { PriceFieldComponent } from './price-field.component';

async function openField(inputs: { price: number; isFirst?: boolean }) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PriceFieldComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const field = fixture.nativeElement as HTMLElement;
  const box = field.querySelector('input')!;
  const leaveWith = async (typed: string) => {
    box.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
    expect(fixture.componentInstance.isSettled()).toBe(false);
    box.value = typed;
    box.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
    box.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    await fixture.whenStable();
    return box.value;
  };
  return { component: fixture.componentInstance, field, box, leaveWith };
}

test.each([
  ['10', '10.20', '$ 0.17 /min', true],
  ['1.25', '1.20', '$ 0.02 /min', true],
  ['997', '997.20', '$ 16.62 /min', true],
  ['0.5', '1.20', '$ 0.02 /min', false],
  ['2000', '999.60', '$ 16.66 /min', false],
  ['', '1.20', '$ 0.02 /min', false],
])('whoever leaves the field with "%s" reads %s an hour', async (typed, hour, minute, isSettled) => {
  const { component, field, leaveWith } = await openField({ price: 36 });
  const shown = await leaveWith(typed);
  expect([shown, field.querySelector('output')!.textContent, component.isSettled()]).toEqual([hour, minute, isSettled]);
  expect(component.price()).toBe(Number(hour));
});

test('a first price begins empty, and an impossible one brings the last possible one back', async () => {
  const { box, leaveWith } = await openField({ price: 0, isFirst: true });
  expect(box.value).toBe('');
  expect([await leaveWith('0.5'), await leaveWith('10'), await leaveWith('')]).toEqual(['1.20', '10.20', '10.20']);
});

test('prices are proposed whose minute costs whole cents', () => {
  const proposed = (typed: string) => new PriceSuggestionService().getResults(typed);
  expect([proposed('').length, proposed('1').length, proposed('12').length]).toEqual([1665, 186, 19]);
  expect([proposed('1.2'), proposed('999'), proposed('1,20')]).toEqual([['1.20'], ['999.00', '999.60'], []]);
});
