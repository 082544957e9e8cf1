import { joined } from '#/i18n/words';
import { Panel, Txt } from '#/ui/kit';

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
