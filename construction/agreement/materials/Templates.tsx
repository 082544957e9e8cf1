/*
 * Stores a set of material rates under a name for an organisation, and lists the stored sets so
 * that one can be taken over or deleted. Both sheets take the organisation from the current
 * project and leave the project's own rates alone: the caller gets the items through a callback
 * and decides what becomes of them. After a save or a choice the callback runs first, and then the
 * sheet closes.
 */
import {
  deleteMaterialTemplate,
  type MaterialRateItem,
  type MaterialRateTemplate,
  materialTemplatesOf,
  saveMaterialTemplate,
} from '#/construction/agreement/rates';
import { useProject } from '#/construction/useProject';
import { formatRate, num } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  FormSheet,
  GhostButton,
  IconButton,
  Loaded,
  NumberField,
  Row,
  Rows,
  Sheet,
  Spinner,
  TextField,
  useForm,
} from '#/ui/kit';

// Rate lists that an organisation keeps for its next projects.

export function SaveTemplate(props: {
  items: MaterialRateItem[];
  slabRate: number;
  onSaved: () => void;
  onClose: () => void;
}) {
  const { items, onSaved, onClose } = props;
  const orgId = useProject().project?.org_id ?? '';
  // A slab rate of 0 opens as an empty field, so the placeholder shows; 1500 opens as "1500".
  const { values, field } = useForm({ name: '', slabRate: String(props.slabRate || '') });
  const name = values.name.trim();
  // A blank or zero slab rate is stored as null. Saving again after a failure, with the same
  // values on the same day, reuses the same id, so it makes no second list.
  const saveTpl = useAction(
    () => saveMaterialTemplate({ orgId, name, slabRate: num(values.slabRate) || null, items }),
    {
      // Gives a title and a message to stop the save, or false to let it go on. The organisation
      // comes first because `orgId` falls back to an empty text while there is no project.
      check: () => {
        if (!orgId) return ['Unavailable', 'Templates need an organization.'];
        return !name && ['Name required', 'Name this list.'];
      },
      failed: 'Could not save',
      after: () => {
        onSaved();
        onClose();
      },
      done: 'Template saved for reuse.',
    },
  );
  return (
    <FormSheet title="Save material list" action={saveTpl} onClose={onClose}>
      <TextField placeholder="List name (e.g. Slab 1500/sft)" {...field('name')} />
      <NumberField label="Slab rate (optional)" placeholder="e.g. 1500" {...field('slabRate')} />
    </FormSheet>
  );
}

export function LoadTemplate(props: {
  onLoad: (items: MaterialRateItem[]) => void;
  onClose: () => void;
}) {
  const { onLoad, onClose } = props;
  const orgId = useProject().project?.org_id;
  // No query is built without an organisation. Data that comes without `templates` is turned into
  // an empty list below, which shows the `empty` text.
  const loaded = useData({ templates: !!orgId && materialTemplatesOf(orgId) });
  return (
    <Sheet
      visible
      title="Load a saved list"
      onClose={onClose}
      footer={<GhostButton label="Close" tone="neutral" onPress={onClose} />}
    >
      <Loaded
        query={{ ...loaded, data: loaded.data && (loaded.data.templates ?? []) }}
        loading={<Spinner />}
        empty="No saved templates yet."
      >
        {(templates) => (
          <Rows style={{ marginVertical: 0 }}>
            {templates.map((template) => (
              <Template
                key={template.id}
                template={template}
                onPress={() => {
                  // Passes on the items alone; the slab rate of the template serves just to tell
                  // the rows apart.
                  onLoad(template.items);
                  onClose();
                }}
              />
            ))}
          </Rows>
        )}
      </Loaded>
    </Sheet>
  );
}

function Template({ template, onPress }: { template: MaterialRateTemplate; onPress: () => void }) {
  const { id, name, items, slab_rate } = template;
  // Held by the row, so each template has a delete action of its own.
  const remove = useAction(() => deleteMaterialTemplate(id), { failed: 'Could not delete' });
  return (
    <Row
      title={name}
      meta={[`${items.length} items`, !!slab_rate && `slab ${formatRate(slab_rate)}`]}
      arrow={false}
      onPress={onPress}
      end={<IconButton icon="close" label={`Delete ${name}`} action={remove} />}
    />
  );
}
