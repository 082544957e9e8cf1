export { Chip, Field, GhostButton, Input, PrimaryButton, TextField } from './controls';
export { Badge, EmptyState, Skeleton, SkeletonCard, StatTile } from './display';
export { ErrorText, Loaded } from './Loaded';
export { Card, CardTitle, Hero, Screen, SectionTitle } from './page';
export { type Tone, tones, ui } from './styles';
export { type Refreshable, RefreshLink, useRefresh } from './useRefresh';
