/*
 * Decides which shortcuts a home screen shows, and builds its greeting and a project's letter.
 * Features keep the order of the table below.
 */
import type { Href } from 'expo-router';
import { isSiteTeam } from '#/shell/session/projects';

type Feature = { key: string; icon: string; title: string; subtitle: string; route: Href };

const HOME_FEATURES: Feature[] = [
  {
    key: 'tools',
    icon: 'handyman',
    title: 'Construction Tools',
    subtitle: 'Calculators · BBS · Rate · Estimation · Quality…',
    route: '/tools',
  },
  {
    key: 'workboard',
    icon: 'handshake',
    title: 'Work Board',
    subtitle: 'Kaam pao ya sub-contractor dhundo — rate quotes, no number share',
    route: '/workboard',
  },
  {
    key: 'khata',
    icon: 'receipt_long',
    title: 'Labour Khata',
    subtitle: 'Apne labour ki hazri, overtime & payment — private hisaab',
    route: '/labour-khata',
  },
  {
    key: 'lectures',
    icon: 'play_circle',
    title: 'Learning Lectures',
    subtitle: 'Topic-wise videos — learn at your own pace',
    route: '/lectures',
  },
];

/** The shortcuts of somebody's home. The tools are for those who run a site. */
export function featuresFor(isBuilder: boolean, projects: { project_role: string }[]): Feature[] {
  // A builder gets the tools even with no projects; anyone else needs a site team role in at least
  // one.
  const usesTools = isBuilder || projects.some((one) => isSiteTeam(one.project_role));
  return HOME_FEATURES.filter(({ key }) => key !== 'tools' || usesTools);
}

/**
 * Takes the text before the first space. A leading space makes that empty, so " Ramesh" is greeted
 * as "there"; || catches the empty string, which ?? would let through.
 */
export const greeting = (fullName?: string | null) =>
  `Namaste, ${fullName?.split(' ')[0] || 'there'} 👋`;

/** The letter that stands for a project. */
export const monogram = (name: string) => [...name.trim()][0]?.toUpperCase() ?? 'P';
