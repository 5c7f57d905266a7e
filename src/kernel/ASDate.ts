/** JavaScript's `Date` with ActionScript's properties: `date.fullYear = 2030`. */
export class ASDate extends Date {
  /**
   * `declare` creates no fields. Real ones would be own properties of each date and hide the
   * accessors on the prototype.
   */
  declare date: number;
  declare dateUTC: number;
  declare fullYear: number;
  declare fullYearUTC: number;
  declare hours: number;
  declare hoursUTC: number;
  declare milliseconds: number;
  declare millisecondsUTC: number;
  declare minutes: number;
  declare minutesUTC: number;
  declare month: number;
  declare monthUTC: number;
  declare seconds: number;
  declare secondsUTC: number;
  declare time: number;
  /**
   * `Date` has no setters for these three, so their properties get none either, and an assignment
   * throws in strict code.
   */
  declare readonly day: number;
  declare readonly dayUTC: number;
  declare readonly timezoneOffset: number;
  static {
    // `FullYear` yields `fullYear`, which calls `getFullYear` and `setFullYear`, and
    // `fullYearUTC`, which calls `getUTCFullYear` and `setUTCFullYear`.
    for (const name of ['Date', 'FullYear', 'Hours', 'Milliseconds', 'Minutes', 'Month', 'Seconds', 'Day']) {
      const property = name[0]?.toLowerCase() + name.slice(1);
      addProperty(this.prototype, property, name);
      addProperty(this.prototype, `${property}UTC`, `UTC${name}`);
    }
    addProperty(this.prototype, 'time', 'Time');
    addProperty(this.prototype, 'timezoneOffset', 'TimezoneOffset');
  }
}

/** Defines a property that calls the method `get…` and, if there is one, `set…`. */
function addProperty(prototype: Date, property: string, name: string): void {
  const methods = prototype as unknown as Record<string, (value?: number) => number>;
  // Looked up once, when the class is defined, so a subclass that overrides `getHours` doesn't
  // change `hours`.
  const [read, write] = [methods[`get${name}`], methods[`set${name}`]];
  Object.defineProperty(prototype, property, {
    get(this: Date) {
      return read?.call(this);
    },
    set: write
      ? function (this: Date, value: number) {
          // Passes one argument, so setting `hours` leaves the minutes as they are.
          write.call(this, value);
        }
      : undefined,
  });
}
