/**
 * Holds the names, emoji and descriptions of the badges as plain data, with no logic that awards
 * them. The descriptions repeat the limits in words, such as '7-day streak' for `streak_7`, so a
 * rule changed in the procedure needs its text changed here too. Each `key` is used once and
 * identifies its badge; two badges share an emoji, so that can't.
 */
type BadgeDef = { key: string; emoji: string; title: string; desc: string };

/** Their rules stand in the procedure `recompute_game`. */
export const BADGES: BadgeDef[] = [
  { key: 'streak_3', emoji: '🔥', title: 'On Fire', desc: '3-day streak' },
  { key: 'streak_7', emoji: '🔥', title: 'Week Warrior', desc: '7-day streak' },
  { key: 'streak_30', emoji: '🏆', title: 'Unstoppable', desc: '30-day streak' },
  { key: 'att_90', emoji: '📅', title: 'Regular', desc: '90%+ attendance' },
  { key: 'att_perfect', emoji: '✅', title: 'Perfect Record', desc: 'No absences/late (5+ days)' },
  { key: 'hw_star', emoji: '📝', title: 'Homework Star', desc: '90%+ homework avg' },
  { key: 'quiz_10', emoji: '🧠', title: 'Quiz Whiz', desc: '10 correct quiz answers' },
  { key: 'quiz_perfect', emoji: '💯', title: 'Sharp Shooter', desc: 'All quizzes correct (5+)' },
  { key: 'first_post', emoji: '💬', title: 'Speak Up', desc: 'First community post' },
  { key: 'social_10', emoji: '🤝', title: 'Community Star', desc: '10 posts + replies' },
  { key: 'level_5', emoji: '⭐', title: 'Rising Star', desc: 'Reach level 5' },
];
