import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PriceSuggestionService } from '../price-suggestions.service';
import { PriceFieldComponent } from './price-field.component';

test.each([
  ['10', '10.20', '$ 0.17 /min', true],
  ['1.25', '1.20', '$ 0.02 /min', true],
  ['997', '997.20', '$ 16.62 /min', true],
  ['0.5', '1.20', '$ 0.02 /min', false],
  ['2000', '999.60', '$ 16.66 /min', false],
  ['', '1.20', '$ 0.02 /min', false],
])('whoever leaves the field with "%s" reads %s an hour', async (typed, hour, minute, isSettled) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PriceFieldComponent);
  fixture.componentRef.setInput('price', 36);
  await fixture.whenStable();
  const field = fixture.nativeElement as HTMLElement;
  const box = field.querySelector('input')!;
  box.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
  expect(fixture.componentInstance.isSettled()).toBe(false);
  box.value = typed;
  box.dispatchEvent(new Event('input', { bubbles: true }));
  box.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  await fixture.whenStable();
  expect([box.value, field.querySelector('output')!.textContent, fixture.componentInstance.isSettled()]).toEqual([hour, minute, isSettled]);
  expect(fixture.componentInstance.price()).toBe(Number(hour));
});

test('prices are proposed whose minute costs whole cents', () => {
  const proposed = (typed: string) => new PriceSuggestionService().getResults(typed);
  expect([proposed('').length, proposed('1').length, proposed('12').length]).toEqual([1665, 186, 19]);
  expect([proposed('1.2'), proposed('999'), proposed('1,20')]).toEqual([['1.20'], ['999.00', '999.60'], []]);
});
