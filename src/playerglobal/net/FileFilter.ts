/*
 * Holds the three texts that describe one choice in a file dialog. The constructor and the setters
 * pass their values through the same `as` conversion, so a property follows the same rule whether
 * it is set at creation or later.
 */
import { as, define } from '../../kernel/asc';

/** File types that the user can choose in a file dialog, for example `new FileFilter('Pictures', '*.jpg;*.png')`. */
export class FileFilter {
  _description: string | null;
  /**
   * Can hold several patterns, separated by semicolons. A dialog offers "*.jpg; *.png" as
   * ".jpg,.png".
   */
  _extension: string | null;
  _macType: string | null;
  constructor(description: string | null = null, extension: string | null = null, macType: string | null = null) {
    this._description = as(description, String);
    this._extension = as(extension, String);
    this._macType = as(macType, String);
  }
  get description(): string | null {
    return this._description;
  }
  set description(value: string | null) {
    this._description = as(value, String);
  }
  get extension(): string | null {
    return this._extension;
  }
  set extension(value: string | null) {
    this._extension = as(value, String);
  }
  get macType(): string | null {
    return this._macType;
  }
  set macType(value: string | null) {
    this._macType = as(value, String);
  }
  static {
    define(this, 'flash.net::FileFilter', { final: true });
  }
}
