import { Inline, Notice, TextButton } from '#/ui/kit';

/** Says what somebody else has saved where the user has typed, and offers it. */
export function Contested(props: {
  by: { contested: object; giveWay: () => void };
  saved: string;
}) {
  const { by, saved } = props;
  if (Object.keys(by.contested).length === 0) return null;
  return (
    <Notice
      tone="warning"
      icon="warning"
      title="Kisi aur ne bhi ise badla hai. Ab save hai:"
      text={saved}
    >
      <Inline>
        <TextButton label="Mera hatakar wahi lein" onPress={by.giveWay} />
      </Inline>
    </Notice>
  );
}
