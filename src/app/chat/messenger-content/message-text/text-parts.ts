import { tokenize } from 'linkifyjs';

export interface TextPart {
  text: string;
  href?: string;
}

const SAFE = /^(https?|mailto):/i;

/** Finds the links that may be opened. Line ends of every kind become "\n". */
export function textParts(text: string): TextPart[] {
  const parts: TextPart[] = [];
  for (const token of tokenize(text.replace(/\r\n?/g, '\n'))) {
    const href = token.isLink ? token.toHref('https') : '';
    const last = parts.at(-1);
    if (SAFE.test(href)) parts.push({ text: token.toString(), href });
    else if (last && !last.href) last.text += token.toString();
    else parts.push({ text: token.toString() });
  }
  return parts;
}
