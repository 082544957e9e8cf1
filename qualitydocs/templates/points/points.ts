/** A verified fact, or a point's name with how to check it and what is accepted. */
export type Point = string | readonly [text: string, method: string, tolerance: string];

export type Stages = { before: Point[]; during: Point[]; after?: Point[] };

/**
 * The points of one work. A point's guide picture is stored under its text, so a text that changes
 * loses its picture.
 */
export type Points = { advanced: Stages; basic?: Stages };
