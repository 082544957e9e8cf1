import { Txt } from '#/ui/kit';

/** The lines under a person's name in a list. */
export function Contact({ of }: { of: { email: string | null; mobile: string | null } }) {
  return (
    <>
      {of.email ? (
        <Txt kind="muted" numberOfLines={1}>
          {of.email}
        </Txt>
      ) : null}
      {of.mobile ? <Txt kind="muted">{of.mobile}</Txt> : null}
    </>
  );
}
