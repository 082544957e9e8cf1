/*
 * Filters a list of texts by what is typed and hands the picked one to `onChange`. The field, the
 * search box and the rows are made first, then placed either in a panel below the field or in a
 * `Sheet`, so both forms share `open`, `search` and the way `choose` ends a pick. The chosen value
 * itself stays with the caller.
 */
import { useRef, useState } from 'react';
import {
  FlatList,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  type TextInput,
  View,
} from 'react-native';
import { contains } from '#/i18n/words';
import { Input } from './fields';
import { markChosen } from './markChosen';
import { PickerField, panelStyle } from './PickerField';
import { Sheet } from './Sheet';
import { Txt } from './Txt';
import { colors, font, radius, spacing } from './theme';

/**
 * The cap comes after the filter, so a 61st match appears only once more letters narrow the list.
 * It also bounds the inline panel, which mounts every row it is given.
 */
const MOST_ROWS = 60;

type Props = {
  label: string;
  value: string;
  onChange: (choice: string) => void;
  /**
   * Must hold no text twice, because each text is also its row's key.
   */
  options: readonly string[];
  placeholder?: string;
  disabled?: boolean;
  /** Also takes a text that the list doesn't hold. */
  allowFreeEntry?: boolean;
  /** Opens below the field instead of over the page. */
  inline?: boolean;
};

/** Picks one of many texts by typing a part of it. */
export function SearchableSelect(props: Props) {
  const { label, value, onChange, options, disabled, allowFreeEntry, inline = false } = props;
  const { placeholder = `Select ${label}` } = props;
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');
  const searchBox = useRef<TextInput>(null);

  const typed = search.trim();
  const wanted = typed.toLowerCase();
  const matches = options.filter((o) => contains(o, typed)).slice(0, MOST_ROWS);
  // Compared with the full list, not the capped matches, and regardless of case: with "Lahore"
  // listed, " lahore " is not new, while "Lah" is and gets a row of its own.
  const isNew = allowFreeEntry && typed && !options.some((o) => o.toLowerCase() === wanted);

  const choose = (choice: string) => {
    onChange(choice);
    setOpen(false);
    setSearch('');
  };
  const row = (option: string) => (
    <OptionRow
      key={option}
      text={option}
      strong={option === value}
      onPress={() => choose(option)}
    />
  );
  const freeEntry = isNew ? (
    <OptionRow text={`Use “${typed}”`} strong onPress={() => choose(typed)} />
  ) : null;
  const nothing = isNew ? null : <Text style={styles.nothing}>Koi match nahi</Text>;

  const field = (
    <PickerField
      label={label}
      value={value}
      placeholder={placeholder}
      mark={inline && open ? '▴' : '▾'}
      open={open}
      disabled={disabled}
      onPress={() => {
        // The inline panel opens with an empty search; a sheet left without a choice keeps its
        // text.
        if (inline) setSearch('');
        // Inline, a second press closes the panel. The sheet's field only ever opens, and
        // `onClose` or a choice closes it.
        setOpen(!(inline && open));
      }}
    />
  );
  const prompt = `Type to search ${label.toLowerCase()}…`;
  const box = (
    <Input
      ref={searchBox}
      aria-label={prompt}
      autoCorrect={false}
      onChangeText={setSearch}
      placeholder={prompt}
      value={search}
    />
  );

  if (inline) {
    return (
      <>
        {field}
        {open ? (
          <View style={panelStyle}>
            {box}
            <ScrollView
              keyboardShouldPersistTaps="handled"
              nestedScrollEnabled
              style={styles.inline}
            >
              {freeEntry}
              {matches.length > 0 ? matches.map(row) : nothing}
            </ScrollView>
          </View>
        ) : null}
      </>
    );
  }
  // The sheet's own scroll is off, because a `FlatList` inside a scroll view of the same direction
  // can't limit itself to the rows in view.
  return (
    <>
      {field}
      <Sheet
        dismissable
        focus={searchBox}
        onClose={() => setOpen(false)}
        scrolls={false}
        title={label}
        visible={open}
      >
        {box}
        <FlatList
          data={matches}
          keyExtractor={(option) => option}
          keyboardShouldPersistTaps="handled"
          ListEmptyComponent={nothing}
          ListHeaderComponent={freeEntry}
          renderItem={({ item }) => row(item)}
          style={styles.list}
        />
      </Sheet>
    </>
  );
}

/**
 * A listed option is `strong` only when it equals the current value letter for letter; the free
 * entry is so whenever it shows.
 */
export function OptionRow({
  text,
  strong,
  onPress,
}: {
  text: string;
  strong: boolean;
  onPress: () => void;
}) {
  return (
    <Pressable
      role="button"
      android_ripple={{ color: colors.ripple }}
      {...markChosen(strong)}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.surfaceAlt }]}
    >
      <Txt kind={strong ? 'strong' : 'body'} tone={strong ? 'primary' : undefined}>
        {text}
      </Txt>
    </Pressable>
  );
}

/**
 * Rows are at least 44 high, so at most seven whole ones fit the sheet's list (320 / 44) and five
 * the inline one (260 / 44).
 */
const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1, maxHeight: 320 },
  inline: { maxHeight: 260 },
  row: {
    borderRadius: radius.sm,
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.sm,
  },
  nothing: {
    ...font('regular', 'md', 'textMuted'),
    paddingVertical: spacing.lg,
    textAlign: 'center',
  },
});
