/** Ten uneven steps towards 100 percent, and one more breath: 2 to 3 seconds in which the caller can change their mind. */
export function progressSteps(random = Math.random): { time: number; value: number }[] {
  let total = 0;
  const steps = Array.from({ length: 10 }, (_, index) => {
    total = Math.min(100, total + 10 * random() + 1 + (index % 2 ? 0 : 5));
    return { time: 200 + Math.round(100 * random()), value: total };
  });
  return [...steps, { time: 200, value: 100 }];
}
