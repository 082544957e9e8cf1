export { Avatar } from './Avatar';
export type { Action } from './action';
export { Bar } from './Bar';
export { Buttons, GhostButton, IconButton, Links, PrimaryButton, TextButton } from './buttons';
export { CardHead } from './CardHead';
export { Chip, Choice } from './Choice';
export { DatePickerField } from './DatePickerField';
export { DayStepper } from './DayStepper';
export { Dropdown } from './Dropdown';
export {
  Badge,
  EmptyState,
  Skeleton,
  SkeletonCard,
  Spinner,
  StatTile,
  StatusBadge,
  type StatusTable,
} from './display';
export { Held } from './FieldOrder';
export { Fold } from './Fold';
export { FormSheet } from './FormSheet';
export { Field, Input, NumberField, SearchField, TextField } from './fields';
export { Icon } from './Icon';
export { IconLine } from './IconLine';
export { ListCard } from './ListCard';
export { ListScreen } from './ListScreen';
export { ErrorText, Loaded, NotLoaded } from './Loaded';
export { Columns, Divider, Inline, Panel, Rows, Stack } from './layout';
export { Message } from './Message';
export { Notice } from './Notice';
export { type Option, optionsOf } from './options';
export { PickerField } from './PickerField';
export { Card, CardTitle, Hero, Screen, SectionTitle } from './page';
export { Fact, IconSquare, Row } from './Row';
export { SearchableSelect } from './SearchableSelect';
export { Sheet } from './Sheet';
export { ShowMore } from './ShowMore';
export { Sideways } from './Sideways';
export { type Tone, tones, ui } from './styles';
export { Table, type TableColumn } from './Table';
export { Tabs } from './Tabs';
export { type Reply, Thread } from './Thread';
export { Tile, Tiles } from './Tiles';
export { Checkbox, Toggle } from './Toggle';
export { Txt } from './Txt';
export { type Bound, type Form, useForm } from './useForm';
export { type Day, useDay, useToday } from './useToday';
