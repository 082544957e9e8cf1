/*
 * Builds the request for a generated checklist: fixed options that pin the reply to a JSON schema,
 * and a prompt that asks for the same shape in words. The variant and stage names stand in both,
 * so renaming one here means changing the schema and the prompt together.
 */
import type { AiRequestOptions } from '#/calc/assistant/client';

/**
 * Every name becomes a required property with the same schema; nesting the call gives cpwd and
 * nbc, each holding three arrays of strings.
 */
const objectOf = (names: string[], each: object) => ({
  type: 'OBJECT',
  properties: Object.fromEntries(names.map((name) => [name, each])),
  required: names,
});

const variant = objectOf(['before', 'during', 'after'], {
  type: 'ARRAY',
  items: { type: 'STRING' },
});

export const REQUEST_OPTIONS: AiRequestOptions = {
  systemInstruction:
    'You are a senior Indian civil QA/QC engineer with 20+ years of site experience across CPWD and private projects. You write practical, site-ready construction quality checklists for Indian sites. You reply ONLY with strict JSON matching the requested schema — no prose, no markdown, no code fences.',
  generationConfig: {
    responseMimeType: 'application/json',
    responseSchema: objectOf(['cpwd', 'nbc'], variant),
  },
};

/**
 * An empty category makes the inner expression an empty string, so the bracketed part disappears.
 */
export const promptFor = (name: string, category: string): string =>
  `Checklist banao: "${name}"${category && ` (category: "${category}")`}.

DO variants chahiye:
1. "cpwd" — CPWD Works Specifications / CPWD Quality Assurance Manual ke hisab se.
2. "nbc" — National Building Code of India (NBC 2016) ke hisab se.

Har variant me teen arrays: "before" (kaam shuru hone se pehle), "during" (kaam ke dauran), "after" (kaam ke baad) — har array me 6 se 12 concise checkpoint items.

Item style:
- HINGLISH me likho (Hindi Latin script me; technical terms English me hi rakho).
- Har item actionable aur measurable ho — jahan possible ho tolerance/limit aur relevant IS code briefly mention karo (e.g. "Cover blocks 25 mm as per IS 456").
- Ek item = ek checkpoint line (max ~140 characters). Numbering mat lagao.`;
