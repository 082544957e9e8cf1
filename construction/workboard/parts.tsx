import { joined } from '#/i18n/words';
import { Icon, Inline, Panel, Txt } from '#/ui/kit';
import { inks } from '#/ui/theme';

/** A quiet line after a small symbol, as a rule that of a place. */
export function Detail({ text, icon = 'location_on' }: { text: string; icon?: string }) {
  return (
    <Inline gap="xs" style={{ alignItems: 'flex-start', flexShrink: 1 }}>
      <Icon name={icon} size={16} color={inks.textMuted} style={{ marginTop: 2 }} />
      <Txt kind="muted">{text}</Txt>
    </Inline>
  );
}

/** The other side of an award, to be copied into the dialler. */
export function Contact(props: {
  title: string;
  name: string | null;
  mobile: string | null;
  email: string | null;
  hint: string;
}) {
  const { title, name, mobile, email, hint } = props;
  return (
    <Panel tone="success">
      <Txt kind="strong" tone="success">
        {title}
      </Txt>
      <Txt selectable>{joined(name || '—', mobile && `📞 ${mobile}`)}</Txt>
      {email ? <Txt selectable>{`✉️ ${email}`}</Txt> : null}
      <Txt kind="muted">{hint}</Txt>
    </Panel>
  );
}
