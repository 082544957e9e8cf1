/*
 * Two sheets that list the rows they are given and hand the chosen one back through `onPick`. They
 * read and save nothing, and closing is up to the parent that renders them. The issues can be
 * narrowed by a search, whose text lives in the sheet and is gone once it is unmounted; the
 * segments are shown as they come.
 */
import { useState } from 'react';
import { FlatList, Pressable } from 'react-native';
import { formatQty } from '#/i18n/numbers';
import type { OpenIssueRow, SegmentRow } from '#/qualitydocs/model/progress';
import { StatusPill } from '#/qualitydocs/tree/status';
import { Inline, Panel, Row, SearchField, Sheet, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

/**
 * The whole row is handed back, not just an id, because the caller builds its route from several
 * ids in it.
 */
type Picker<Picked> = { onPick: (row: Picked) => void; onClose: () => void };

export function OpenIssuesModal({
  issues,
  onPick,
  onClose,
}: Picker<OpenIssueRow> & { issues: OpenIssueRow[] }) {
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  // The fields are joined into one text, so a search can run across neighbours: "Tower A" and
  // "Floor 2" are found by "a floor", but not by "floor tower", as the words must stand in this
  // order. A blank search is part of every text and keeps all issues.
  const found = issues.filter(({ spName, floorName, segName, issue }) =>
    [spName, floorName, segName, issue.itemText, issue.stage, issue.remark]
      .join(' ')
      .toLowerCase()
      .includes(wanted),
  );
  // The title counts all open issues, not those found. `keyboardShouldPersistTaps` lets the first
  // tap on a row pick it while the keyboard is up; otherwise that tap would only put the keyboard
  // away.
  return (
    <Sheet
      visible
      dismissable
      danger
      scrolls={false}
      title={`Open issues (${issues.length})`}
      onClose={onClose}
    >
      <SearchField
        placeholder="Search — sub-project / floor / segment / work…"
        value={search}
        onChange={setSearch}
      />
      <FlatList
        data={found}
        keyExtractor={({ segId, issue }) => `${segId} ${issue.id}`}
        keyboardShouldPersistTaps="handled"
        style={{ flexGrow: 0, flexShrink: 1, maxHeight: 420 }}
        contentContainerStyle={{ gap: spacing.sm }}
        ListEmptyComponent={
          <Txt kind="muted" center>
            Koi issue nahi mila.
          </Txt>
        }
        renderItem={({ item }) => <IssueLine row={item} onPress={() => onPick(item)} />}
      />
    </Sheet>
  );
}

/**
 * The remark is cut to two lines here while the search reads all of it, so a row can match by
 * words that aren't visible.
 */
function IssueLine({ row, onPress }: { row: OpenIssueRow; onPress: () => void }) {
  const { spName, floorName, segName, issue } = row;
  return (
    <Pressable role="link" onPress={onPress}>
      <Panel tone="error" style={{ gap: spacing.xs }}>
        <Txt kind="strong">{issue.itemText}</Txt>
        <Txt kind="small">{`${spName} › ${floorName} › ${segName} · ${issue.stage}`}</Txt>
        {issue.remark ? (
          <Txt kind="small" tone="error" numberOfLines={2}>{`⚠ ${issue.remark}`}</Txt>
        ) : null}
        <Txt kind="label" tone="primary">
          Open checklist ›
        </Txt>
      </Panel>
    </Pressable>
  );
}

export function SegmentsModal(
  props: Picker<SegmentRow> & { title: string; segments: SegmentRow[] },
) {
  const { title, segments, onPick, onClose } = props;
  // The quantity is left out where no total is set. With 12 done of 50 it reads as done over
  // total, and the no-break space keeps the unit on the same line as the figures.
  return (
    <Sheet
      visible
      dismissable
      scrolls={false}
      title={`${title} (${segments.length})`}
      onClose={onClose}
    >
      <FlatList
        data={segments}
        keyExtractor={({ segId }) => segId}
        style={{ flexGrow: 0, flexShrink: 1, marginHorizontal: -spacing.sm, maxHeight: 460 }}
        contentContainerStyle={{ gap: spacing.lg, padding: spacing.sm }}
        ListEmptyComponent={
          <Txt kind="muted" center>
            Koi segment nahi.
          </Txt>
        }
        renderItem={({ item }) => (
          <Row
            icon={item.icon}
            title={item.segName}
            oneLine
            meta={[
              `${item.spName} › ${item.floorName}`,
              item.totalQty > 0 &&
                `${formatQty(item.qtyDone)}/${formatQty(item.totalQty)}\u00A0${item.qtyUnit}`,
            ]}
            onPress={() => onPick(item)}
          >
            <Inline>
              <StatusPill status={item.status} />
            </Inline>
          </Row>
        )}
      />
    </Sheet>
  );
}
